namespace Vantor.UI;

/// <summary>Opens queued pages one at a time, when nothing else needs the player's attention.</summary>
public abstract class PageQueue : UIBaseController
{
    const float CheckDelaySeconds = 0.05f;

    /// <summary>Names of the pages over which every queued page may open.</summary>
    public List<string> pagesQueueCanRun = [];

    /// <summary>All pages that can be queued.</summary>
    public List<QueuedPageData> controlledPagesProperties = [];

    /// <summary>The waiting pages, in the order in which they will open.</summary>
    readonly List<QueuedPageData> queue = [];

    /// <summary>The open page. Empty between two pages, and while something happens in the city.</summary>
    string currentPage = "";

    /// <summary>The last open page whose name wasn't empty.</summary>
    string lastPage = "";

    /// <summary>True while a check of the queue is planned.</summary>
    bool isCheckingQueuePage;

    protected override void OnCreated()
    {
        foreach (var flag in World.Scenes.FindAll<FlagQueuedPageComponent>(withInactive: true))
            AddPage(flag.Get<UIBasePage>());
    }

    protected override void AddEventListeners() => listeners
        .Add<TriggerChangePage>(ChangePage)
        .Add<TriggerOpenPopup>(open => RemoveOpenedPage(open.targetPopup))
        .Add<TriggerClosePopup>(_ => CheckQueue())
        .Add<TriggerCancelQueuedUIPage>(cancel => queue.RemoveAll(waiting => waiting.page == cancel.targetPage))
        .Add<TriggerQueuedUIPage>(request => AddPageToQueue(request.targetPage, request.canAccumulate, request.ignoreTutorial));

    /// <summary>Checks whether the next page of the queue may open now.</summary>
    protected abstract bool CanOpen(QueuedPageData next);

    protected override void OnDisabled()
    {
        base.OnDisabled();

        // a disabled component doesn't perform its planned calls
        isCheckingQueuePage = false;
    }

    void ChangePage(TriggerChangePage change)
    {
        currentPage = change.pageState;
        var isPageOpen = currentPage != "";
        if (isPageOpen)
        {
            OnPageChanged(lastPage, currentPage);
            lastPage = currentPage;
        }

        RemoveOpenedPage(currentPage);
        CheckQueue();
    }

    /// <summary>Removes the opened page from the queue, unless it was added with canAccumulate.</summary>
    void RemoveOpenedPage(string page) => queue.RemoveAll(waiting => waiting.page == page && !waiting.canAccumulate);

    /// <summary>Called when another page has been opened.</summary>
    /// <param name="from">The previous page. Empty when the game starts.</param>
    protected virtual void OnPageChanged(string from, string to) { }

    /// <summary>Clears the queue and the current page, because the game restarts.</summary>
    public void Reset()
    {
        queue.Clear();
        currentPage = "";
        lastPage = "";
    }

    public override void GoToPreviousPage() { }

    public override void GoToPage(string page) => AddPageToQueue(page, canAccumulate: false, ignoreTutorial: false);

    /// <summary>Adds a page to the queue, behind those with the same priority.</summary>
    /// <param name="canAccumulate">Adds the page even if it is already waiting.</param>
    /// <param name="ignoreTutorial">Lets the page open even while a tutorial stage is running.</param>
    public void AddPageToQueue(string targetPage, bool canAccumulate, bool ignoreTutorial)
    {
        var isAlreadyWaiting = queue.Exists(waiting => waiting.page == targetPage);
        if (isAlreadyWaiting && !canAccumulate)
            return;

        var page = controlledPagesProperties.Find(known => known.page == targetPage);
        if (page is null)
        {
            Log.Error($"Trying to queue page which is not known in the controller. Quitting: {targetPage}");
            return;
        }

        var nextIndex = queue.FindIndex(waiting => waiting.priority > page.priority);
        if (nextIndex < 0)
            nextIndex = queue.Count;
        queue.Insert(nextIndex, page with { ignoreTutorial = ignoreTutorial, canAccumulate = canAccumulate });
        CheckQueue();
    }

    /// <summary>Opens the next page of the queue a moment later, if it may open then.</summary>
    protected void CheckQueue()
    {
        if (isCheckingQueuePage || !IsActiveAndEnabled)
            return;

        isCheckingQueuePage = true;
        CallLater(CheckDelaySeconds, () =>
        {
            isCheckingQueuePage = false;
            if (CanOpenQueuePage())
                OpenQueuePage();
        });
    }

    /// <summary>Checks whether the first page of the queue may open over the current page now.</summary>
    bool CanOpenQueuePage()
    {
        if (queue.Count == 0 || GameData.Pages.HasPopupOpen)
            return false;

        var next = queue[0];
        var canAllOpenHere = pagesQueueCanRun.Contains(currentPage);
        var canNextOpenHere = canAllOpenHere || next.pagesQueueCanRun.Contains(currentPage);
        return canNextOpenHere && CanOpen(next);
    }

    void OpenQueuePage()
    {
        var next = queue[0];
        queue.RemoveAt(0);
        OnOpening(next);
        if (next.isPopup)
            Send(new TriggerOpenPopup(next.page));
        else
            Send(new TriggerChangePage(next.page));
    }

    /// <summary>Called directly before a page of the queue opens.</summary>
    protected virtual void OnOpening(QueuedPageData page) { }
}
