namespace Vantor;

/// <summary>Decides whether the player is asked to rate the game: from a certain level on, and again some time and some levels after a refusal.</summary>
public sealed class GameReviewController : Component
{
    public const string IN_GAME_REVIEW = "IN_GAME_REVIEW";

    readonly Listeners listeners = new();

    static GameReviewData Review => GameData.Get<RuntimeGameReviewScriptable>().Data;

    protected override void OnCreated()
    {
        // clears the flag, because it is stored and the game may have been closed while the popup was open
        Review.gameReviewIsOpen = false;
        listeners.Add<TriggerGameReview>(OpenPopupIfDue);
    }

    static void OpenPopupIfDue(TriggerGameReview request)
    {
        if (request.ignoreValidation || IsValidShowGameReview())
            EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(IN_GAME_REVIEW, canAccumulate: false));
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Returns whether the player may be asked to rate the game now.</summary>
    static bool IsValidShowGameReview()
    {
        var rules = GameData.Get<SettingsGameReviewScriptable>().Data;
        var level = GameData.PlayerStatus.level;
        if (!rules.isEnabled || Review.hasAlreadyReviewed || level < rules.startLevel)
            return false;

        // the player hasn't rated the game yet, so an earlier answer can only be a refusal
        var timeSinceRefusal = Review.GetLatestGameReviewDateDifference();
        if (timeSinceRefusal is null)
            return true;

        var minutesSinceRefusal = timeSinceRefusal.Value.TotalMinutes;
        var levelsSinceRefusal = level - Review.latestGameReviewLevel;
        return minutesSinceRefusal >= rules.timePeriodicity && levelsSinceRefusal >= rules.levelPeriodicity;
    }
}
