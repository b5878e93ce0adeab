/** What the window shows that offers a guest to log in or sign up. */
export enum AuthFlowState {
  Main = 'main',
  Login = 'login',
  SignUp = 'signup',
}
