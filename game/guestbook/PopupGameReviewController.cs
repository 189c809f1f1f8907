namespace Vantor.UI;

/// <summary>
/// The popup that asks the player to rate the game. It shows a guest book with entries of the game's characters, and five stars beside the player's name.
/// </summary>
public sealed partial class PopupGameReviewController : Component
{
    const float TurnSeconds = 0.25f, CoverSeconds = 0.8f;

    /// <summary>The guest book closes with the same sound with which it opens, but lower.</summary>
    const float ClosingPitch = 0.8f;

    /// <summary>A page or cover with this scale is so narrow that it seems to be turned away from the player.</summary>
    static readonly Vector3 turnedAwayScale = new(0.1f, 1, 1);

    SceneObject questionPanel = null!, openBook = null!, closedBook = null!;
    StarChoiceController starChoice = null!;
    TaskCompletionSource<bool>? ratingTask;

    static GameReviewData Review => GameData.Get<RuntimeGameReviewScriptable>().Data;

    void OnEnterPage()
    {
        Review.gameReviewIsOpen = true;
        questionPanel.SetActive(true);
        openBook.SetActive(false);
        closedBook.SetActive(false);
    }

    /// <summary>Closing the popup without a rating counts as a refusal, after which the player isn't asked again for some time.</summary>
    void OnExitPage()
    {
        ratingTask?.TrySetResult(false);
        if (!Review.hasAlreadyReviewed)
            Review.NotNowToGameReview(GameData.PlayerStatus.level);
        Review.gameReviewIsOpen = false;
    }

    /// <summary>Opens the guest book, unless it is open already.</summary>
    public void DoRate()
    {
        if (ratingTask is null)
            ShowInAppReview().Forget();
    }

    /// <summary>Opens the guest book, in which the player can rate the game.</summary>
    public void OpenGuestBook() => DoRate();

    /// <summary>
    /// Opens the guest book and waits until the player has signed a rating or closed the popup. Closing it without a rating counts as a refusal.
    /// </summary>
    async Task ShowInAppReview()
    {
        // SignGuestBook ends this task with true, and OnExitPage with false
        ratingTask = new();
        ShowOpenBook();
        var isSigned = await ratingTask.Task;
        if (isSigned)
        {
            await CloseBook();

            // the player may have closed the popup during the animation
            var isPopupOpen = !IsDestroyed && Review.gameReviewIsOpen;
            if (isPopupOpen)
                ClosePopup();
        }

        ratingTask = null;
    }

    /// <summary>Replaces the question with the open guest book, which turns towards the player.</summary>
    void ShowOpenBook()
    {
        HelperCore.TriggerAudio("book_open");
        questionPanel.SetActive(false);
        openBook.SetActive(true);
        openBook.LocalScale = turnedAwayScale;
        openBook.TweenScale(Vector3.One, TurnSeconds, Ease.QuadOut);

        // the number of selected stars makes no difference
        starChoice.Initialize(StarCount, callback: _ => SignGuestBook());
    }

    /// <summary>Turns the open book over to its cover, and shows the cover for a moment.</summary>
    async Task CloseBook()
    {
        await openBook.TweenScale(turnedAwayScale, TurnSeconds, Ease.QuadIn);
        if (IsDestroyed)
            return;

        HelperCore.TriggerAudio("book_open", ClosingPitch);
        openBook.SetActive(false);
        closedBook.SetActive(true);
        closedBook.LocalScale = turnedAwayScale;
        await closedBook.TweenScale(Vector3.One, TurnSeconds, Ease.BackOut);
        await Wait.Seconds(CoverSeconds);
    }

    /// <summary>
    /// Stores that the player has rated the game. Does this before the animation, so that the rating also counts if the player closes the popup meanwhile.
    /// </summary>
    void SignGuestBook()
    {
        Review.SetHasReviewed();
        HelperCore.TriggerAudio("book_sign");

        // keeps the book open for a moment, and then closes it
        CallLater(0.6f, () => ratingTask?.TrySetResult(true));
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}
