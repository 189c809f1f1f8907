namespace Vantor.UI;

/// <summary>A small popup above an object: a tip, or a question with one or two buttons.</summary>
public class FloatingChangePosition : Component
{
    public PopupChoice popupChoice = null!;
    public AddressableScriptableReference<RuntimePagesDelayStateScriptable> runtimePagesDelayState = new();

    /// <summary>True if the popup closes after <see cref="secondsToDisappear"/>, as if the player had answered "no".</summary>
    public bool autoDisappearAfterSeconds;

    public float secondsToDisappear = 3;
    public bool canListenToEvents;
    public bool isOpen;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        if (canListenToEvents)
            listeners.Add<TriggerFloatingView>(ShowView);
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        ClosePopup();
    }

    void ShowView(TriggerFloatingView view) =>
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
        World.Ui.UpdateLayouts();
        PlaceAbove(referencePosition);
        KeepOnScreen();
        if (autoDisappearAfterSeconds)
            StartRoutine("DelayedCancelAction", DelayedCancelAction());
    }

    void PlaceAbove(SceneObject target) =>
        popupChoice.Rect.Pivot = new(0.5f, -((target.Rect?.Height ?? 0) / 2 + Theme.SpacingXS) / popupChoice.Rect.Height);

    /// <summary>Moves the popup so that the edge of the screen doesn't cut it off.</summary>
    void KeepOnScreen()
    {
        var bounds = popupChoice.Rect.LocalBounds;
        var screen = World.Ui.ScreenSizeInPixels;
        var scale = popupChoice.Object.GetInParents<Canvas>()?.PixelsPerUnit ?? 1;
        var min = -bounds.Min * scale;
        var max = screen - bounds.Max * scale;
        var position = popupChoice.Object.Position;
        popupChoice.Object.Position = new(Maths.Clamp(position.X, min.X, max.X), Maths.Clamp(position.Y, min.Y, max.Y), position.Z);
    }

    IEnumerator DelayedCancelAction()
    {
        yield return new WaitSeconds(secondsToDisappear);
        CancelAction();
    }

    /// <summary>Presses the "no" button, or closes the popup if it has none.</summary>
    public void CancelAction()
    {
        if (popupChoice.btNo.Object.IsActiveInHierarchy)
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
