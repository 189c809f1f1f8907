namespace Vantor.UI;

/// <summary>An error message for a failed sign-in, or for an account that couldn't be linked.</summary>
public class UISignInError : UINetworkError
{
    public SceneObject signInError = null!;
    public SceneObject linkAccountsError = null!;

    /// <summary>Shown if a player's files exist on this device, but the account that they belong to is unknown.</summary>
    public SceneObject unknownPlayerError = null!;

    protected override void AddErrorListener(Listeners listeners) => listeners.Add<TriggerSignInError>(ShowSignInError);

    void ShowSignInError(TriggerSignInError error)
    {
        signInError.SetActive(error.failedToSignIn);
        linkAccountsError.SetActive(error.failedToLinkAccount);
        unknownPlayerError.SetActive(error.isPlayerUnknown);
        OpenErrorPopup();
    }

    public void ClosePopup() => popup.Hide();

    /// <summary>Repeats the sign-in. A player who has signed in before and hasn't signed out needn't select a sign-in method again.</summary>
    public void ClosePopupAndRetriggerLogin()
    {
        ClosePopup();
        Send(new TriggerSignInAgain());
    }

    /// <summary>Starts a new game, because the account of the player's old game is unknown.</summary>
    public void StartNewGame()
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
