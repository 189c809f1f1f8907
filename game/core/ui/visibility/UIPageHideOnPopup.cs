namespace Vantor.UI;

/// <summary>Hides an element when one of the listed popups opens. Shows it again when another popup opens or any popup closes.</summary>
public class UIPageHideOnPopup : UIPageHiderState
{
    readonly Listeners popupListeners = new();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        popupListeners
            .Add<TriggerOpenPopup>(open => Show(!hideOn.Contains(open.targetPopup)))
            .Add<TriggerClosePopup>(_ => Show(show: true));
    }

    protected override void OnDisabled() => popupListeners.RemoveAll();
}
