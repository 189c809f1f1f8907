namespace Vantor.UI;

/// <summary>A small popup above an object: a tip, or a question with one or two buttons.</summary>
public class FloatingChangePosition : Component
{
    public PopupChoice popupChoice = null!;
    public AddressableScriptableReference<RuntimePagesDelayStateScriptable> runtimePagesDelayState = new();

    /// <summary>True if the popup closes after <see cref="secondsToDisappear"/>, as if the player had answered "no".</summary>
    public bool autoDisappearAfterSeconds;

    public float secondsToDisappear = 3;

    /// <summary>True if <see cref="TriggerFloatingView"/> opens this popup. If false, its owner calls <see cref="FillFloating"/>.</summary>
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

    /// <summary>Opens the popup above an object. An empty title, and buttons without an action, are hidden.</summary>
    public void FillFloating(string title, string message, string yes, string no, Action? yesAction, Action? noAction, SceneObject referencePosition)
    {
        DelayTapsOnCity();
        popupChoice.Object.Position = referencePosition.Position;
        popupChoice.ConfigurePopup(title, message, yes, no, yesAction, noAction);
        popupChoice.txtTitle.Object.SetActive(title.Length > 0);
        ShowButtons(hasYes: yesAction is not null, hasNo: noAction is not null);
        popupChoice.OpenPopup();
        isOpen = true;

        // the popup's size depends on its texts, and is known only after the layout has been updated
        World.Ui.UpdateLayouts();
        PlaceAbove(referencePosition);
        KeepOnScreen();

        var closesByItself = autoDisappearAfterSeconds;
        if (closesByItself)
            StartRoutine(nameof(DelayedCancelAction), DelayedCancelAction());
    }

    /// <summary>Lets taps on the city wait for a moment, as after each change of page or popup.</summary>
    void DelayTapsOnCity() => runtimePagesDelayState.Value.Data.DelayTaps();

    void ShowButtons(bool hasYes, bool hasNo)
    {
        popupChoice.btYes.Object.SetActive(hasYes);
        popupChoice.btNo.Object.SetActive(hasNo);
        var buttonRow = popupChoice.btNo.Object.Parent!;
        buttonRow.SetActive(hasYes || hasNo);
    }

    /// <summary>Places the popup above an object whose position it already has.</summary>
    void PlaceAbove(SceneObject target)
    {
        var targetHeight = target.Rect?.Height ?? 0;
        var distanceFromTargetCentre = targetHeight / 2 + Theme.SpacingXS;

        // the pivot lies below the popup's lower edge; it is a fraction of the popup's height
        popupChoice.Rect.Pivot = new(0.5f, -distanceFromTargetCentre / popupChoice.Rect.Height);
    }

    /// <summary>Moves the popup so that the edge of the screen doesn't cut it off.</summary>
    void KeepOnScreen()
    {
        // the popup's edges, relative to its position
        var bounds = popupChoice.Rect.LocalBounds;
        var pixelsPerUnit = popupChoice.Object.GetInParents<Canvas>()?.PixelsPerUnit ?? 1;

        // the positions at which the popup touches the lower left and the upper right corner of the screen
        var min = -bounds.Min * pixelsPerUnit;
        var max = World.Ui.ScreenSizeInPixels - bounds.Max * pixelsPerUnit;

        var position = popupChoice.Object.Position;
        popupChoice.Object.Position = new(Maths.Clamp(position.X, min.X, max.X), Maths.Clamp(position.Y, min.Y, max.Y), position.Z);
    }

    /// <summary>Waits for <see cref="secondsToDisappear"/>, and then closes the popup as if the player had answered "no".</summary>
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

        DelayTapsOnCity();
        popupChoice.ClosePopup();
        isOpen = false;
        StopRoutine(nameof(DelayedCancelAction));
    }
}
