namespace Vantor.UI;

/// <summary>Shows the ID with which the player is signed in.</summary>
public class FirebaseUserIdView : Component
{
    public RuntimeSystemInitializedScriptable? firebaseInitializationState;
    public Text userIdText = null!;
    public string currentUserId = "";

    protected override void OnEnabled() =>
        firebaseInitializationState ??= World.Scenes.Find<FirebaseController>(withInactive: true)?.initializationState;

    protected override void OnStep()
    {
        if (firebaseInitializationState?.Data is not { hasCompletedInitialization: true, hasSuccessfullyInitialized: true }
            || FirebaseController.User is not { } user || user.UserId == currentUserId)
            return;

        currentUserId = user.UserId;
        userIdText.Localize(StartScreenFactory.GetStartUpText("settings_user_id"), currentUserId);
    }
}
