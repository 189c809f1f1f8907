namespace Vantor.Tutorial;

/// <summary>Base class for checks that end a tutorial step when a certain event was sent, at the end of the same frame.</summary>
public abstract class TutorialStepEndCheck : IDisposable
{
    public bool isSubscribed { get; protected set; }

    /// <summary>True when the event has been sent.</summary>
    public bool isEnded { get; protected set; }

    /// <summary>Called when the step starts. Begins to wait for the event.</summary>
    /// <param name="endTrigger">The kind of event, which is passed to <see cref="TutorialStateBase.End"/>.</param>
    public abstract void Initialize(TutorialStateBase tutorialState, TriggerNextStateType endTrigger);

    /// <summary>Called when the step has ended, for any reason.</summary>
    public abstract void Dispose();
}

/// <summary>Base class for checks that end a tutorial step when an event of type <typeparamref name="T"/> was sent that fits their settings.</summary>
public abstract class TutorialStepEndCheck<T> : TutorialStepEndCheck where T : GameEvent
{
    TutorialStateBase step = null!;
    TriggerNextStateType trigger;

    public override void Initialize(TutorialStateBase tutorialState, TriggerNextStateType endTrigger)
    {
        step = tutorialState;
        trigger = endTrigger;
        isEnded = false;
        isSubscribed = true;
        EventManager.Instance.AddListener<T>(OnEvent);
    }

    /// <summary>Returns whether this event ends the step. Called for each event of the type.</summary>
    protected abstract bool MatchesEvent(T gameEvent);

    void OnEvent(T gameEvent)
    {
        if (isEnded || !MatchesEvent(gameEvent))
            return;

        isEnded = true;
        step.StartRoutine(HelperCore.WaitAtLeastOneFrame(() => step.End(trigger)));
    }

    public override void Dispose()
    {
        if (isSubscribed)
            EventManager.InstanceOrNull?.RemoveListener<T>(OnEvent);
        isSubscribed = false;
    }
}

public class ChangePageTriggerEventCheck : TutorialStepEndCheck<TriggerChangePage>
{
    public string pageState = "";

    protected override bool MatchesEvent(TriggerChangePage change) => change.pageState == pageState;
}

public class OpenPopupTriggerEventCheck : TutorialStepEndCheck<TriggerOpenPopup>
{
    public string targetPopup = "";

    protected override bool MatchesEvent(TriggerOpenPopup open) => open.targetPopup == targetPopup;
}

public class ChangePageLoadTriggerEventCheck : TutorialStepEndCheck<OnPageLoad>
{
    public string pageState = "";

    protected override bool MatchesEvent(OnPageLoad load) => load.page.showOn.Contains(pageState);
}

public class ChangeSubPageTriggerEventCheck : TutorialStepEndCheck<TriggerChangeSubPage>
{
    public string subPageState = "";

    protected override bool MatchesEvent(TriggerChangeSubPage change) => change.subPageState == subPageState;
}

public class WebRequestCompletedTriggerEventCheck : TutorialStepEndCheck<OnWebRequestCompleted>
{
    public List<EndpointType> endpoints = [];

    protected override bool MatchesEvent(OnWebRequestCompleted completed) => endpoints.Contains(completed.endpoint);
}

public class OnAuctionItemClickedEventCheck : TutorialStepEndCheck<OnAuctionItemClicked>
{
    /// <summary>True to block taps on all items of the auction except those that can complete this tutorial step.</summary>
    public bool onlyClickThisItems = true;
    public ItemTargetType itemTargetType;
    public List<string> itemsConfigIdList = [];

    /// <summary>The ids of the items that can complete the step, or null if all can.</summary>
    List<string>? AllowedItemIds
    {
        get
        {
            var settings = new ItemClickTriggerSettings { itemTargetType = itemTargetType, itemsConfigIdList = itemsConfigIdList };
            return settings.GetClickedItems();
        }
    }

    public override void Initialize(TutorialStateBase tutorialState, TriggerNextStateType endTrigger)
    {
        base.Initialize(tutorialState, endTrigger);
        if (onlyClickThisItems && AllowedItemIds is { } items)
            Send(new TriggerOnlyAuctionItemClick([.. items]));
    }

    protected override bool MatchesEvent(OnAuctionItemClicked clicked) =>
        AllowedItemIds is not { } items || items.Contains(clicked.itemView.itemData!.itemConfigId);

    public override void Dispose()
    {
        // an empty list allows taps on all items again
        if (isSubscribed && onlyClickThisItems)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerOnlyAuctionItemClick([]));
        base.Dispose();
    }
}
