namespace Vantor.UI;

/// <summary>A window that looks like a card reader. It shows a product with its price, lets the player pay, and shows the result.</summary>
public sealed partial class PaymentWindow : Component
{
    /// <summary>The drawing order. The window lies above the loading overlays, which are visible during a payment.</summary>
    const int DrawingOrder = CanvasSortOrder.LoadingOverlays + 5;

    const float CardMoveSeconds = 0.45f, DotSeconds = 0.32f, ReadingSeconds = 1.1f;

    readonly TaskCompletionSource<bool> decision = new();
    readonly Listeners listeners = new();

    public BoxGraphic cardReaderLamp = null!;
    public SceneObject paymentCard = null!, receiptObject = null!, buttonRow = null!, progressDots = null!;
    public GroupTransition windowTransition = null!;

    /// <summary>A task that ends when the player has decided. Its result is true if the player pays.</summary>
    public Task<bool> PaymentConfirmedByPlayer => decision.Task;

    void SetDecision(bool pays)
    {
        if (!decision.TrySetResult(pays) || !pays)
            return;

        buttonRow.SetActive(false);
        progressDots.SetActive(true);
        HelperCore.TriggerAudio(AudioList.STORE_CARD);
        paymentCard.TweenValue(() => paymentCard.Rect!.AnchoredPosition.Y, CardEndY,
            y => paymentCard.Rect!.AnchoredPosition = new(0, y), CardMoveSeconds, Ease.QuadInOut, unscaled: true);
        StartRoutine(AnimateDots());
    }

    IEnumerator AnimateDots()
    {
        for (var dot = 0; ; dot = (dot + 1) % progressDots.Children.Count)
        {
            for (var index = 0; index < progressDots.Children.Count; index++)
                progressDots.Children[index].Get<BoxGraphic>()!.Style = index <= dot
                    ? Theme.Dot with { FillColour = Theme.DarkBrown }
                    : Theme.Dot with { FillColour = Theme.DarkBrown.WithAlpha(0.2f) };
            yield return new WaitRealSeconds(DotSeconds);
        }
    }

    /// <summary>Shows the result of the payment. The task ends after a pause in which the player can read it.</summary>
    public async Task ShowPaymentResult(PaymentOutcome outcome)
    {
        // shows for a moment that the payment card is being read, even if the server has already answered
        await Wait.Seconds(3 * DotSeconds);
        progressDots.SetActive(false);
        cardReaderLamp.Style = CreateLampStyle(outcome == PaymentOutcome.Paid ? Theme.GainColour
            : outcome == PaymentOutcome.Unknown ? Theme.Orange : Theme.Red);
        HelperCore.TriggerAudio(outcome == PaymentOutcome.Paid ? AudioList.STORE_PAID : AudioList.STORE_DECLINED);
        if (outcome == PaymentOutcome.Paid)
            _ = receiptObject.TweenValue(() => receiptObject.Rect!.AnchoredPosition.Y, ReceiptEndY,
                y => receiptObject.Rect!.AnchoredPosition = new(0, y), CardMoveSeconds, Ease.QuadOut, unscaled: true);
        await Wait.Seconds(ReadingSeconds);
    }

    public void Close()
    {
        decision.TrySetResult(false);
        windowTransition.DoTween(false);
        CallLater(0.3f, Object.Destroy);
    }

    /// <summary>Cancels the payment if the game is reloaded, for example after a long break.</summary>
    protected override void OnCreated() => listeners.Add<TriggerLoadScene>(load =>
    {
        if (load.sceneName == GameSceneNames.GameRestart)
            SetDecision(pays: false);
    });

    /// <summary>Completes PaymentConfirmedByPlayer with false if the window is destroyed, so that no code waits for the decision for ever.</summary>
    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        decision.TrySetResult(false);
    }
}
