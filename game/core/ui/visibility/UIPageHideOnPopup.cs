namespace Vantor.UI;

/// <summary>Also hides while a listed popup is open, and shows again when any popup closes.</summary>
public class UIPageHideOnPopup : UIPageHiderState
{
    readonly Listeners whileEnabled = new();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        whileEnabled
            .Add<TriggerOpenPopup>(open => Show(!hideOn.Contains(open.targetPopup)))
            .Add<TriggerClosePopup>(_ => Show(true));
    }

    protected override void OnDisabled() => whileEnabled.RemoveAll();
}
