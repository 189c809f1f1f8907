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
        var isInitialized = firebaseInitializationState?.Data is { hasCompletedInitialization: true, hasSuccessfullyInitialized: true };
        if (!isInitialized)
            return;

        var userId = FirebaseController.User?.UserId;
        if (userId is null || userId == currentUserId)
            return;

        currentUserId = userId;
        userIdText.Localize(StartUpScreenFactory.GetStartUpText("settings_user_id"), currentUserId);
    }
}
