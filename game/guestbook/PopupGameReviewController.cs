namespace Vantor.UI;

/// <summary>The guest book lies closed in the evening sun. Whoever opens it finds what others have written, and five empty stars behind his name.</summary>
public sealed partial class PopupGameReviewController : Component
{
    const float TurnTime = 0.25f, LookTime = 0.8f, HeavyCover = 0.8f;

    static readonly Vector3 edgeOn = new(0.1f, 1, 1);

    SceneObject closed = null!, open = null!, cover = null!;
    StarChoiceController stars = null!;
    TaskCompletionSource<bool>? writing;

    static GameReviewData Review => Containers.Get<RuntimeGameReviewScriptable>().Data;

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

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

    /// <summary>A book that is closed without a signature has been declined.</summary>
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
        stars.Initialize(MostStars, _ => Sign());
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

    /// <summary>It counts also for who closes the book before the ink is dry.</summary>
    void Sign()
    {
        Review.SetHasReviewed();
        HelperCore.TriggerAudio("book_sign");
        CallLater(0.6f, () => writing?.TrySetResult(true));
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}
