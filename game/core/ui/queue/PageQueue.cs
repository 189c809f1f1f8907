namespace Vantor.UI;

/// <summary>Opens the pages that want to show themselves, one at a time, where nothing is in their way.</summary>
public abstract class PageQueue : UIBaseController
{
    const float CheckDelay = 0.05f;

    /// <summary>Where any of them may open.</summary>
    public List<string> pagesQueueCanRun = [];

    /// <summary>Every page that can be queued.</summary>
    public List<QueuedPageData> controlledPagesProperties = [];

    readonly List<QueuedPageData> queue = [];
    string currentPage = "", lastPage = "";
    bool isCheckingQueuePage;

    protected override void OnCreated()
    {
        foreach (var flag in World.Scenes.FindAll<FlagQueuedPageComponent>(withInactive: true))
            AddPage(flag.Get<UIBasePage>());
    }

    protected override void AddEventListeners() => listeners
        .Add<TriggerChangePage>(ChangePage)
        .Add<TriggerOpenPopup>(open => LeaveOut(open.targetPopup))
        .Add<TriggerClosePopup>(_ => CheckQueue())
        .Add<TriggerCancelQueuedUIPage>(cancel => queue.RemoveAll(waiting => waiting.page == cancel.targetPage))
        .Add<TriggerQueuedUIPage>(request => AddPageToQueue(request.targetPage, request.canAccumulate, request.ignoreTutorial));

    /// <summary>Whether nothing else holds the player's attention.</summary>
    protected abstract bool IsFree(QueuedPageData next);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        isCheckingQueuePage = false;
    }

    void ChangePage(TriggerChangePage change)
    {
        currentPage = change.pageState;
        // no page at all lies over what happens in the town, or over a way from one to the next
        if (currentPage.Length > 0)
        {
            OnPageChanged(lastPage, currentPage);
            lastPage = currentPage;
        }
        LeaveOut(currentPage);
        CheckQueue();
    }

    /// <summary>Whoever has opened a page himself needs no further word of it.</summary>
    void LeaveOut(string page) => queue.RemoveAll(waiting => waiting.page == page && !waiting.canAccumulate);

    /// <param name="from">None when the game begins.</param>
    protected virtual void OnPageChanged(string from, string to) { }

    /// <summary>Nothing waits any more, and nothing is on the screen: the game begins again.</summary>
    public void Forget()
    {
        queue.Clear();
        currentPage = lastPage = "";
    }

    public override void GoToPreviousPage() { }

    public override void GoToPage(string page) => AddPageToQueue(page, canAccumulate: false, ignoreTutorial: false);

    /// <summary>Queues a page behind those of its priority.</summary>
    /// <param name="canAccumulate">Also when it waits already.</param>
    public void AddPageToQueue(string targetPage, bool canAccumulate, bool ignoreTutorial)
    {
        if (!canAccumulate && queue.Exists(waiting => waiting.page == targetPage))
            return;
        if (controlledPagesProperties.Find(known => known.page == targetPage) is not { } page)
        {
            Log.Error($"Trying to queue page which is not known in the controller. Quitting: {targetPage}");
            return;
        }
        var next = queue.FindIndex(waiting => waiting.priority > page.priority);
        queue.Insert(next < 0 ? queue.Count : next, page with { ignoreTutorial = ignoreTutorial, canAccumulate = canAccumulate });
        CheckQueue();
    }

    /// <summary>Looks, a moment later, whether the next page may open.</summary>
    protected void CheckQueue()
    {
        if (isCheckingQueuePage || !IsActiveAndEnabled)
            return;
        isCheckingQueuePage = true;
        CallLater(CheckDelay, () =>
        {
            isCheckingQueuePage = false;
            if (CanOpenQueuePage())
                OpenQueuePage();
        });
    }

    bool CanOpenQueuePage() =>
        queue is [var first, ..]
        && !Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen
        && (pagesQueueCanRun.Contains(currentPage) || first.pagesQueueCanRun.Contains(currentPage))
        && IsFree(first);

    void OpenQueuePage()
    {
        var page = queue[0];
        queue.RemoveAt(0);
        OnOpening(page);
        Send(page.isPopup ? new TriggerOpenPopup(page.page) : new TriggerChangePage(page.page));
    }

    protected virtual void OnOpening(QueuedPageData page) { }
}
