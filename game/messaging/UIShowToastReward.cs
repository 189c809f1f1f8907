namespace Vantor.UI;

/// <summary>Shows a balance for a short time when it increases on a page that hides it.</summary>
public class UIShowToastReward : Component
{
    const int FramesBetweenChecks = 15;

    public BaseTransition transition = null!;

    /// <summary>Seconds from the change of a currency balance until the balance is shown.</summary>
    public float delay = 0.7f;

    /// <summary>Minimum time for which a changed currency balance stays visible, in seconds.</summary>
    public float duration;

    /// <summary>The currencies whose changes are shown.</summary>
    public List<CurrencyType> rewardSubType = [];
    public UIPageHiderState? uiPageHiderState;
    public AddressableScriptableReference<RuntimeGameUpdateResponseFeedback> runtimeGameUpdateResponseFeedback = new();
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableReference = new();

    /// <summary>True if the balance is shown only on the pages in <see cref="showOnlyOn"/>;
    /// false if it is shown on all pages except those in <see cref="hideOn"/>.</summary>
    public bool onlyShowOnListedPages;
    public List<string> showOnlyOn = [], hideOn = [];

    readonly Listeners listeners = new();
    Routine? showRoutine;
    int frameCount;

    /// <summary>The page and sub-page that are open now. They decide whether the balance may appear.</summary>
    string lastPage = "", lastSubPage = "";

    /// <summary>True if the balance is visible or about to appear.</summary>
    public bool IsShowing => showRoutine is { IsDone: false };

    PagesData? OpenPages => runtimePagesScriptableReference.Get(ignoreError: true)?.Data;

    /// <summary>True while a feature keeps all balances on the screen unchanged, until it has shown the new rewards itself.</summary>
    bool AreBalancesFrozen => runtimeGameUpdateResponseFeedback.Value.Data.stopGameUpdateUpdatableFeedback;

    protected override void OnCreated()
    {
        ReadOpenPages();
        listeners
            .Add<TriggerGameUpdateUpdatableValueEvent>(OnRewardTriggered)
            .Add<TriggerChangePage>(RememberPage)
            .Add<TriggerChangeSubPage>(change => lastSubPage = change.subPageState);
    }

    void ReadOpenPages()
    {
        if (OpenPages is { } pages)
        {
            lastPage = pages.currentPage;
            lastSubPage = pages.currentSubPage;
        }
    }

    void RememberPage(TriggerChangePage change)
    {
        lastPage = change.pageState;
        lastSubPage = "";
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnDisabled() => StopShowing();

    /// <summary>Shows the balance if it has increased.</summary>
    void OnRewardTriggered(TriggerGameUpdateUpdatableValueEvent change)
    {
        if (!CanShowNow())
            return;

        var hasIncreased = change.rewardsValueData?.Any(reward => rewardSubType.Contains(reward.rewardSubType) && reward.value > 0) == true;
        if (!hasIncreased)
            return;

        // if the balance is visible already, its time starts again
        StopShowing();
        if (Object.IsActiveInHierarchy)
            showRoutine = StartRoutine(ShowToast());
    }

    /// <summary>Returns whether this toast may appear now. It isn't needed where the player already sees the balance.</summary>
    bool CanShowNow()
    {
        var isBalanceVisible = uiPageHiderState is { IsVisible: true };
        return !isBalanceVisible && CanShowOnOpenPages() && !AreBalancesFrozen;
    }

    /// <summary>Returns whether the settings of this toast allow it on the page or popup that is open now.</summary>
    bool CanShowOnOpenPages()
    {
        var popup = OpenPages?.GetCurrentPopup() ?? "";

        // a toast for certain pages appears as soon as one of them is open
        if (onlyShowOnListedPages)
            return CanShowOn(lastPage) || CanShowOn(lastSubPage) || CanShowOn(popup);

        // for any other toast, only the topmost page or popup counts
        var topPage = popup.Length > 0 ? popup : lastPage;
        return CanShowOn(topPage);
    }

    /// <summary>Returns whether this toast may appear on a page, sub-page or popup. Always false for an empty name.</summary>
    bool CanShowOn(string name)
    {
        if (string.IsNullOrEmpty(name))
            return false;

        return onlyShowOnListedPages ? showOnlyOn.Contains(name) : !hideOn.Contains(name);
    }

    /// <summary>Ends the routine that shows and hides the balance. Doesn't hide it.</summary>
    void StopShowing()
    {
        if (showRoutine is not null)
            StopRoutine(showRoutine);
        showRoutine = null;
    }

    /// <summary>Shows the balance after a short delay, and hides it again some seconds later.</summary>
    IEnumerator ShowToast()
    {
        yield return new WaitSeconds(delay);
        transition.Show();
        yield return CountDown(duration);

        // the balance stays visible a little longer than its minimum time
        yield return new WaitSeconds(delay / 3);
        transition.Hide();
        showRoutine = null;
    }

    /// <summary>Waits for some seconds. Counts them down in each game step.</summary>
    IEnumerator CountDown(float seconds)
    {
        for (var remainingSeconds = seconds; remainingSeconds > 0; remainingSeconds -= World.Time.DeltaSeconds)
            yield return null;
    }

    protected override void OnStep()
    {
        frameCount = (frameCount + 1) % FramesBetweenChecks;
        if (frameCount == 0 && !IsShowing)
            uiPageHiderState?.CheckBasedOnLastPages();
    }
}
