namespace Vantor.UI;

/// <summary>Signing in, or linking an account, did not work.</summary>
public class UISignInError : UINetworkError
{
    public SceneObject signInError = null!;
    public SceneObject linkAccountsError = null!;

    protected override void Listen(Listeners listeners) => listeners.Add<TriggerSignInError>(ShowSignInError);

    void ShowSignInError(TriggerSignInError error)
    {
        signInError.SetActive(error.failedToSignIn);
        linkAccountsError.SetActive(error.failedToLinkAccount);
        Open();
    }

    public void ClosePopup() => popup.DoTween(false);

    public void ClosePopupAndRetriggerLogin()
    {
        Send(new TriggerSignInSelection(isFirstSignOn: true));
        ClosePopup();
    }

    public void SignOutAndReset()
    {
        SignOnController.DeleteLoginStatus();
        DoGameReset();
    }
}
