namespace Vantor.UI;

/// <summary>Signing in, or linking an account, did not work.</summary>
public class UISignInError : UINetworkError
{
    public SceneObject signInError = null!;
    public SceneObject linkAccountsError = null!;

    /// <summary>Somebody has played here, and nobody knows any more who.</summary>
    public SceneObject unknownPlayerError = null!;

    protected override void Listen(Listeners listeners) => listeners.Add<TriggerSignInError>(ShowSignInError);

    void ShowSignInError(TriggerSignInError error)
    {
        signInError.SetActive(error.failedToSignIn);
        linkAccountsError.SetActive(error.failedToLinkAccount);
        unknownPlayerError.SetActive(error.isPlayerUnknown);
        Open();
    }

    public void ClosePopup() => popup.DoTween(false);

    /// <summary>Repeats what failed. Only who has never signed in, or signed out, is asked how.</summary>
    public void ClosePopupAndRetriggerLogin()
    {
        ClosePopup();
        Send(new TriggerSignInAgain());
    }

    /// <summary>The player goes on without the city that can't be found.</summary>
    public void BeginAnew()
    {
        ClosePopup();
        SignOnController.DeleteLoginStatus();
        Send(new TriggerSignInSelection(isFirstSignOn: true));
    }

    public void SignOutAndReset()
    {
        SignOnController.DeleteLoginStatus();
        DoGameReset();
    }
}
