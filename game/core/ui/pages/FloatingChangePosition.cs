namespace Vantor.UI;

/// <summary>A small box beside something on screen: a tip, or a question with one or two answers.</summary>
public class FloatingChangePosition : Component
{
    public PopupChoice popupChoice = null!;
    public AddressableScriptableReference<RuntimePagesDelayStateScriptable> runtimePagesDelayState = new();

    /// <summary>Cancels itself after <see cref="secondsToDisappear"/>.</summary>
    public bool autoDisappearAfterSeconds;

    public float secondsToDisappear = 3;
    public bool canListenToEvents;
    public bool isOpen;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        if (canListenToEvents)
            listeners.Add<TriggerFloatingView>(Fill);
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        ClosePopup();
    }

    void Fill(TriggerFloatingView view) =>
        FillFloating(view.title, view.message, view.yes, view.no, view.yesAction, view.noAction, view.referencePosition);

    public void FillFloating(string title, string message, string yes, string no, Action? yesAction, Action? noAction, SceneObject referencePosition)
    {
        runtimePagesDelayState.Value.Data.SetPagesDelayState();
        popupChoice.Object.Position = referencePosition.Position;
        popupChoice.ConfigurePopup(title, message, yes, no, yesAction, noAction);
        popupChoice.txtTitle.Object.SetActive(title.Length > 0);
        popupChoice.btYes.Object.SetActive(yesAction is not null);
        popupChoice.btNo.Object.SetActive(noAction is not null);
        popupChoice.btNo.Object.Parent!.SetActive((yesAction ?? noAction) is not null);
        popupChoice.OpenPopup();
        isOpen = true;
        World.Ui.Settle();
        StandAbove(referencePosition);
        KeepOnScreen();
        if (autoDisappearAfterSeconds)
            StartRoutine("DelayedCancelAction", DelayedCancelAction());
    }

    void StandAbove(SceneObject thing) =>
        popupChoice.Rect.Pivot = new(0.5f, -((thing.Rect?.Height ?? 0) / 2 + Theme.Gap) / popupChoice.Rect.Height);

    /// <summary>Beside something at the edge, the box stands as near as it can without being cut off.</summary>
    void KeepOnScreen()
    {
        var (box, screen) = (popupChoice.Rect.Local, World.Ui.ScreenSize);
        var scale = popupChoice.Object.GetInParents<Canvas>()?.ScaleFactor ?? 1;
        var (low, high) = (-box.Min * scale, screen - box.Max * scale);
        var place = popupChoice.Object.Position;
        popupChoice.Object.Position = new(Maths.Clamp(place.X, low.X, high.X), Maths.Clamp(place.Y, low.Y, high.Y), place.Z);
    }

    IEnumerator DelayedCancelAction()
    {
        yield return new WaitSeconds(secondsToDisappear);
        CancelAction();
    }

    /// <summary>Answers no or, where that can't be answered, closes the box.</summary>
    public void CancelAction()
    {
        if (popupChoice.btNo.Object.ActiveInHierarchy)
            popupChoice.btNo.Click();
        else
            ClosePopup();
    }

    public void ClosePopup()
    {
        if (!isOpen)
            return;
        runtimePagesDelayState.Value.Data.SetPagesDelayState();
        popupChoice.ClosePopup();
        isOpen = false;
        StopRoutine("DelayedCancelAction");
    }
}
