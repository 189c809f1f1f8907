namespace Vantor;

/// <summary>Starts a delay of one second after each change of page or popup. Taps on the 3D world wait until it has ended, see
/// <see cref="PagesDelayStateData"/>.</summary>
public class PageDelayController : Component
{
    public RuntimePagesDelayStateScriptable runtimePagesDelayState = GameData.Get<RuntimePagesDelayStateScriptable>();

    readonly Listeners listeners = new();

    PagesDelayStateData DelayState => runtimePagesDelayState.Data;

    protected override void OnCreated() => listeners
        .Add<TriggerChangePage>(ChangePage)
        .Add<TriggerOpenPopup>(_ => DelayState.DelayTaps())
        .Add<TriggerClosePopup>(_ => DelayState.DelayTaps());

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ChangePage(TriggerChangePage change)
    {
        if (change.pageState == DelayState.lastPageDelay)
            return;

        DelayState.lastPageDelay = change.pageState;
        DelayState.DelayTaps();
    }

    protected override void OnStep()
    {
        var isDelayActive = DelayState.pagesDelayState;
        if (!isDelayActive)
            return;

        DelayState.CountTime(World.Time.DeltaSeconds);
        var isDelayOver = DelayState.curentPagesDelayTime < 0;
        if (isDelayOver)
            DelayState.SetNotPagesDelay();
    }
}
