namespace Vantor;

/// <summary>Starts a delay of one second after each change of page or popup, see <see cref="PagesDelayStateData"/>.</summary>
public class PageDelayController : Component
{
    public RuntimePagesDelayStateScriptable runtimePagesDelayState = DataContainers.Get<RuntimePagesDelayStateScriptable>();

    readonly Listeners listeners = new();

    PagesDelayStateData Delay => runtimePagesDelayState.Data;

    protected override void OnCreated() => listeners
        .Add<TriggerChangePage>(ChangePage)
        .Add<TriggerOpenPopup>(_ => Delay.SetPagesDelayState())
        .Add<TriggerClosePopup>(_ => Delay.SetPagesDelayState());

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ChangePage(TriggerChangePage change)
    {
        if (change.pageState == Delay.lastPageDelay)
            return;
        Delay.lastPageDelay = change.pageState;
        Delay.SetPagesDelayState();
    }

    protected override void OnStep()
    {
        if (!Delay.pagesDelayState)
            return;
        Delay.CountTime(World.Time.Delta);
        if (Delay.curentPagesDelayTime < 0)
            Delay.SetNotPagesDelay();
    }
}
