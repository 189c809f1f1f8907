namespace Vantor.UI;

/// <summary>A window that looks like a card reader. It shows a product with its price, lets the player pay, and shows the result.</summary>
public sealed partial class PaymentWindow : Component
{
    /// <summary>The drawing order. The window lies above the loading overlays, which are visible during a payment.</summary>
    const int DrawingOrder = CanvasSortOrder.LoadingOverlays + 5;

    /// <summary>The number of dots that fill up one after the other while the payment is in progress.</summary>
    const int DotCount = 3;
    const float CardMoveSeconds = 0.45f, DotSeconds = 0.18f, ReadingSeconds = 1.1f, VeilSeconds = 0.18f;

    /// <summary>The time for which the tick is shown before the goods are requested. The receipt must be printed by then, because the goods come at once.</summary>
    const float PaidSeconds = 0.45f, PrintSeconds = 0.4f;

    /// <summary>The longest time for which the card reader stays after a payment.</summary>
    const float MaxDeliverySeconds = 3;

    readonly TaskCompletionSource<bool> decision = new();
    readonly Listeners listeners = new();

    public BoxGraphic cardReaderLamp = null!;
    public SceneObject paymentCard = null!, receiptObject = null!, buttonRow = null!, progressDots = null!;

    /// <summary>The tick that appears below the screen after a successful payment.</summary>
    SceneObject paidTick = null!;
    public GroupTransition windowTransition = null!;

    /// <summary>Darkens the game behind the card reader.</summary>
    public CanvasGroupTransition veilTransition = null!;

    /// <summary>The counter with the card reader.</summary>
    SceneObject windowObject = null!;
    bool isPaid, isLeaving;

    /// <summary>A task that ends when the player has decided. Its result is true if the player pays.</summary>
    public Task<bool> PaymentConfirmedByPlayer => decision.Task;

    /// <summary>Stores the player's decision. If the player pays, plays an animation until the result arrives. Only the first decision counts.</summary>
    void SetDecision(bool pays)
    {
        var isFirstDecision = decision.TrySetResult(pays);
        if (!isFirstDecision || !pays)
            return;

        buttonRow.SetActive(false);
        progressDots.SetActive(true);
        HelperCore.TriggerAudio(AudioList.STORE_CARD);
        MoveVertically(paymentCard, CardEndY, CardMoveSeconds, Ease.QuadInOut);
        StartRoutine(AnimateDots());
    }

    static void MoveVertically(SceneObject target, float endY, float seconds, Ease ease) => target.TweenValue(
        () => target.Rect!.AnchoredPosition.Y, endY, y => target.Rect!.AnchoredPosition = new(0, y), seconds, ease, unscaled: true);

    /// <summary>Fills the dots one after the other, again and again.</summary>
    IEnumerator AnimateDots()
    {
        var filledStyle = Theme.Dot with { FillColour = Theme.DarkBrown };
        var emptyStyle = Theme.Dot with { FillColour = Theme.DarkBrown.WithAlpha(0.2f) };
        var filledCount = 1;
        while (true)
        {
            for (var index = 0; index < DotCount; index++)
                progressDots.Children[index].Get<BoxGraphic>()!.Style = index < filledCount ? filledStyle : emptyStyle;

            yield return new WaitRealSeconds(DotSeconds);
            filledCount = filledCount == DotCount ? 1 : filledCount + 1;
        }
    }

    /// <summary>Shows the result of the payment. The task ends after a pause in which the player can read it.</summary>
    public async Task ShowPaymentResult(PaymentOutcome outcome)
    {
        // the dots fill up at least once before the result appears
        await Wait.Seconds(DotCount * DotSeconds);
        progressDots.SetActive(false);

        cardReaderLamp.Style = CreateLampStyle(outcome switch
        {
            PaymentOutcome.Paid => Theme.GainColour,
            PaymentOutcome.Unknown => Theme.Orange,
            _ => Theme.Red,
        });
        isPaid = outcome == PaymentOutcome.Paid;
        HelperCore.TriggerAudio(isPaid ? AudioList.STORE_PAID : AudioList.STORE_DECLINED);
        if (isPaid)
            ShowReceiptAndTick();

        await Wait.Seconds(isPaid ? PaidSeconds : ReadingSeconds);
    }

    void ShowReceiptAndTick()
    {
        MoveVertically(receiptObject, ReceiptEndY, PrintSeconds, Ease.Linear);
        paidTick.SetActive(true);
        paidTick.TweenScale(Vector3.One, 0.3f, Ease.BackOut, unscaled: true);
    }

    /// <summary>Closes the window, and cancels the payment if the player hasn't decided yet. After a successful payment, the window stays until the goods
    /// arrive.</summary>
    public void Close()
    {
        // has no effect after the player's decision
        SetDecision(pays: false);

        if (isPaid)
            CloseAfterDelivery();
        else
        {
            windowTransition.Hide();
            RemoveVeil();
        }
    }

    /// <summary>Closes the window when a popup shows the goods, or that they couldn't be delivered.</summary>
    void CloseAfterDelivery()
    {
        listeners.Add<OnPurchaseDelivered>(_ => LowerWindow()).Add<TriggerOpenPopup>(_ => LowerWindow());
        CallLater(MaxDeliverySeconds, LowerWindow);
    }

    /// <summary>Moves the counter with the card reader down until it has left the screen. The popup with the goods darkens the game meanwhile.</summary>
    void LowerWindow()
    {
        if (isLeaving)
            return;

        isLeaving = true;
        var start = windowObject.LocalPosition;
        var windowHeight = windowObject.Rect!.Size.Y;
        windowObject.TweenLocalPosition(start - new Vector3(0, windowHeight, 0), 0.22f, Ease.QuadIn, unscaled: true);
        RemoveVeil();
    }

    void RemoveVeil()
    {
        veilTransition.Hide();
        CallLater(0.3f, Object.Destroy);
    }

    protected override void OnCreated() => listeners.Add<TriggerLoadScene>(CancelIfGameRestarts);

    /// <summary>Cancels the payment if the game is reloaded, for example after a long break.</summary>
    void CancelIfGameRestarts(TriggerLoadScene load)
    {
        if (load.sceneName == GameSceneNames.GameRestart)
            SetDecision(pays: false);
    }

    /// <summary>Completes PaymentConfirmedByPlayer with false if the window is destroyed, so that no code waits for the decision for ever.</summary>
    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        decision.TrySetResult(false);
    }
}
