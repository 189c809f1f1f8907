namespace Vantor.UI;

/// <summary>Brings a balance in for a short while when it grows on a page that hides it.</summary>
public class UIShowToastReward : Component
{
    const int FramesBetweenChecks = 15;

    public BaseTransition transition = null!;

    /// <summary>Seconds until it comes in, and how long it then stays.</summary>
    public float delay = 0.7f, duration;

    /// <summary>What it displays.</summary>
    public List<CurrencyType> rewardSubType = [];
    public UIPageHiderState? uiPageHiderState;
    public AddressableScriptableReference<RuntimeGameUpdateResponseFeedback> runtimeGameUpdateResponseFeedback = new();
    public AddressableScriptableReference<RuntimePagesScriptable>? runtimePagesScriptableReference;

    /// <summary>Goes by <see cref="showOnlyOn"/> and not by <see cref="hideOn"/>.</summary>
    public bool onlyShowOnListedPages;
    public List<string> showOnlyOn = [], hideOn = [];

    readonly Listeners listeners = new();
    Routine? showing;
    int steps;
    string lastPage = "", lastPopup = "", lastSubPage = "";

    /// <summary>It is on its way, or in view.</summary>
    public bool IsShowing => showing is { IsDone: false };

    protected override void OnCreated()
    {
        if (runtimePagesScriptableReference?.Get(ignoreError: true)?.Data is { } pages)
            (lastPage, lastPopup, lastSubPage) = (pages.currentPage, pages.GetCurrentPopup(), pages.currentSubPage);
        listeners
            .Add<TriggerGameUpdateUpdatableValueEvent>(OnRewardTriggered)
            .Add<TriggerChangePage>(change => (lastPage, lastPopup, lastSubPage) = (change.pageState, "", ""))
            .Add<TriggerOpenPopup>(open => lastPopup = open.targetPopup)
            .Add<TriggerClosePopup>(_ => lastPopup = "")
            .Add<TriggerChangeSubPage>(change => lastSubPage = change.subPageState);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnDisabled() => Stop();

    bool CanShowOn(string name) => !string.IsNullOrEmpty(name) && (onlyShowOnListedPages ? showOnlyOn.Contains(name) : !hideOn.Contains(name));

    void OnRewardTriggered(TriggerGameUpdateUpdatableValueEvent e)
    {
        // what is in view on a page stays so on its sub-pages: these only count where they are listed
        // a popup that covers the page and has the balance itself
        if (!onlyShowOnListedPages && lastPopup.Length > 0 && hideOn.Contains(lastPopup))
            return;
        if (!CanShowOn(lastPage) && !CanShowOn(lastPopup) && !(onlyShowOnListedPages && CanShowOn(lastSubPage)))
            return;
        if (uiPageHiderState is { IsVisible: true } || runtimeGameUpdateResponseFeedback.Value.Data.stopGameUpdateUpdatableFeedback)
            return;
        foreach (var reward in e.rewardsValueData ?? [])
            if (rewardSubType.Contains(reward.rewardSubType) && reward.value > 0)
            {
                Stop();
                if (Object.ActiveInHierarchy)
                    showing = StartRoutine(Show());
                return;
            }
    }

    void Stop()
    {
        if (showing is not null)
            StopRoutine(showing);
        showing = null;
    }

    IEnumerator Show()
    {
        yield return new WaitSeconds(delay);
        transition.DoTween(true);
        for (var left = duration; left > 0; left -= World.Time.Delta)
            yield return null;
        yield return new WaitSeconds(delay / 3);
        transition.DoTween(false);
        showing = null;
    }

    protected override void OnStep()
    {
        steps = (steps + 1) % FramesBetweenChecks;
        if (steps == 0 && !IsShowing)
            uiPageHiderState?.CheckBasedOnLastPages();
    }
}
