namespace Vantor.UI;

/// <summary>Opens queued pages one at a time, when nothing else needs the player's attention.</summary>
public abstract class PageQueue : UIBaseController
{
    const float CheckDelay = 0.05f;

    /// <summary>Names of the pages over which every queued page may open.</summary>
    public List<string> pagesQueueCanRun = [];

    /// <summary>All pages that can be queued.</summary>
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
        .Add<TriggerOpenPopup>(open => RemoveOpenedPage(open.targetPopup))
        .Add<TriggerClosePopup>(_ => CheckQueue())
        .Add<TriggerCancelQueuedUIPage>(cancel => queue.RemoveAll(waiting => waiting.page == cancel.targetPage))
        .Add<TriggerQueuedUIPage>(request => AddPageToQueue(request.targetPage, request.canAccumulate, request.ignoreTutorial));

    /// <summary>Checks whether the next page of the queue may open now.</summary>
    protected abstract bool CanOpen(QueuedPageData next);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        isCheckingQueuePage = false;
    }

    void ChangePage(TriggerChangePage change)
    {
        currentPage = change.pageState;
        // currentPage is empty between two pages, and while something happens in the city; this doesn't count as a change of page
        if (currentPage.Length > 0)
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
        currentPage = lastPage = "";
    }

    public override void GoToPreviousPage() { }

    public override void GoToPage(string page) => AddPageToQueue(page, canAccumulate: false, ignoreTutorial: false);

    /// <summary>Adds a page to the queue, behind those with the same priority.</summary>
    /// <param name="canAccumulate">Adds the page even if it is already waiting.</param>
    public void AddPageToQueue(string targetPage, bool canAccumulate, bool ignoreTutorial)
    {
        if (!canAccumulate && queue.Exists(waiting => waiting.page == targetPage))
            return;

        if (controlledPagesProperties.Find(known => known.page == targetPage) is not { } page)
        {
            Log.Error($"Trying to queue page which is not known in the controller. Quitting: {targetPage}");
            return;
        }

        var index = queue.FindIndex(waiting => waiting.priority > page.priority);
        queue.Insert(index < 0 ? queue.Count : index, page with { ignoreTutorial = ignoreTutorial, canAccumulate = canAccumulate });
        CheckQueue();
    }

    /// <summary>Opens the next page of the queue a moment later, if it may open then.</summary>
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
        && !GameData.Pages.HasPopupOpen
        && (pagesQueueCanRun.Contains(currentPage) || first.pagesQueueCanRun.Contains(currentPage))
        && CanOpen(first);

    void OpenQueuePage()
    {
        var page = queue[0];
        queue.RemoveAt(0);
        OnOpening(page);
        Send(page.isPopup ? new TriggerOpenPopup(page.page) : new TriggerChangePage(page.page));
    }

    protected virtual void OnOpening(QueuedPageData page) { }
}
