namespace Vantor.UI;

/// <summary>
/// The popup that asks the player to rate the game. It shows a guest book with entries of the game's characters, and five stars beside the player's name.
/// </summary>
public sealed partial class PopupGameReviewController : Component
{
    const float TurnTime = 0.25f, LookTime = 0.8f, HeavyCover = 0.8f;

    static readonly Vector3 edgeOn = new(0.1f, 1, 1);

    SceneObject closed = null!, open = null!, cover = null!;
    StarChoiceController stars = null!;
    TaskCompletionSource<bool>? writing;

    static GameReviewData Review => DataContainers.Get<RuntimeGameReviewScriptable>().Data;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    void OnEnterPage()
    {
        Review.gameReviewIsOpen = true;
        closed.SetActive(true);
        open.SetActive(false);
        cover.SetActive(false);
    }

    void OnExitPage()
    {
        writing?.TrySetResult(false);
        if (!Review.hasAlreadyReviewed)
            Review.NotNowToGameReview(Player.playerStatus.level);
        Review.gameReviewIsOpen = false;
    }

    public void DoRate()
    {
        if (writing is null)
            ShowInAppReview().Forget();
    }

    /// <summary>
    /// Opens the guest book and waits until the player has signed a rating or closed the popup. Closing it without a rating counts as a refusal.
    /// </summary>
    async Task ShowInAppReview()
    {
        writing = new();
        OpenBook();
        var isSigned = await writing.Task;
        if (isSigned)
        {
            await CloseBook();
            if (!IsDestroyed && Review.gameReviewIsOpen)
                ClosePopup();
        }
        writing = null;
    }

    void OpenBook()
    {
        HelperCore.TriggerAudio("book_open");
        closed.SetActive(false);
        open.SetActive(true);
        open.LocalScale = edgeOn;
        open.TweenScale(Vector3.One, TurnTime, Ease.QuadOut);
        stars.Initialize(MostStars, _ => StoreRating());
    }

    async Task CloseBook()
    {
        await open.TweenScale(edgeOn, TurnTime, Ease.QuadIn);
        if (IsDestroyed)
            return;
        HelperCore.TriggerAudio("book_open", HeavyCover);
        open.SetActive(false);
        cover.SetActive(true);
        cover.LocalScale = edgeOn;
        await cover.TweenScale(Vector3.One, TurnTime, Ease.BackOut);
        await Wait.Seconds(LookTime);
    }

    /// <summary>
    /// Stores that the player has rated the game. Does this before the animation, so that the rating also counts if the player closes the popup meanwhile.
    /// </summary>
    void StoreRating()
    {
        Review.SetHasReviewed();
        HelperCore.TriggerAudio("book_sign");
        CallLater(0.6f, () => writing?.TrySetResult(true));
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}
