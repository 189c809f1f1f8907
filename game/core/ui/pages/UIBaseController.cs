namespace Oskel.UI;

/// <summary>Base class for the controllers of pages, popups and sub-pages. It stores the name of the open page, and passes it on to all its pages.</summary>
public abstract class UIBaseController : Component
{
    /// <summary>The pages of this controller. They receive the name of the open page in this order.</summary>
    public List<UIBasePage> controlledPages = [];

    /// <summary>True if the controller reacts to navigation events while it is enabled.</summary>
    public bool listenToGlobalEvents;

    /// <summary>True if this controller reacts to navigation events now.
    /// If so, it must change its page by sending such an event, which also updates the list of open pages.</summary>
    protected bool ReceivesEvents => listenToGlobalEvents && IsActiveAndEnabled;

    protected readonly Listeners listeners = new();

    /// <summary>Functions that create the pages which haven't been opened yet, by the pages' names.</summary>
    readonly Dictionary<string, Func<UIBasePage>> lazyPages = [];

    /// <summary>How often <see cref="UpdatePages"/> was called.</summary>
    int updateCount;
    string openPageName = "";

    /// <summary>Registers the event listeners through which this controller reacts to navigation events.</summary>
    protected abstract void AddEventListeners();

    protected virtual void RemoveEventListeners() => listeners.RemoveAll();

    public abstract void GoToPreviousPage();
    public abstract void GoToPage(string page);

    protected override void OnEnabled()
    {
        if (listenToGlobalEvents)
            AddEventListeners();
    }

    protected override void OnDisabled() => RemoveEventListeners();

    protected override void OnStarted()
    {
        foreach (var page in controlledPages)
            page.Initialize(this);
    }

    public void AddPage(UIBasePage? page)
    {
        if (page is not null && !controlledPages.Contains(page))
            controlledPages.Add(page);
    }

    public void RemovePage(UIBasePage? page)
    {
        if (page is not null)
            controlledPages.Remove(page);
    }

    /// <summary>Adds a page that is created when it is first opened.</summary>
    public void AddLazyPage(string name, Func<UIBasePage> createPage) => lazyPages[name] = createPage;

    /// <summary>Checks whether this controller has a page with the given name.</summary>
    public bool HasPage(string name) => lazyPages.ContainsKey(name) || controlledPages.Exists(page => page.showOn.Contains(name));

    /// <summary>Creates all pages that haven't been opened yet.</summary>
    public void CreateAllPages()
    {
        foreach (var name in lazyPages.Keys.ToArray())
            AddPage(CreateLazyPage(name));
    }

    /// <summary>Creates a page that was registered by <see cref="AddLazyPage"/>. Returns null if it exists already.</summary>
    UIBasePage? CreateLazyPage(string name)
    {
        if (!lazyPages.Remove(name, out var createPage))
            return null;

        var page = createPage();
        page.Initialize(this);
        return page;
    }

    /// <summary>Creates a page and opens it one frame later, when its components have started.</summary>
    async Task OpenLazyPage(string name)
    {
        try
        {
            var page = CreateLazyPage(name);
            if (page is null)
                return;

            await Wait.NextFrame();
            if (IsDestroyed || page.IsDestroyed)
                return;

            AddPage(page);

            // if another page has been opened meanwhile, this one stays closed
            page.UpdatePageState(openPageName);
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            ReturnFromFailedPage();
            throw;
        }
    }

    /// <summary>Called when the current page or popup could not be shown. Subclasses override this method to return to the previous one.</summary>
    public virtual void ReturnFromFailedPage() { }

    /// <summary>Passes the name of the open page on to all pages. Ends early if one of them opens another page, because all pages have then already
    /// received the newer name.</summary>
    protected void UpdatePages(string page)
    {
        updateCount++;
        var updateNumber = updateCount;
        openPageName = page;
        for (var index = 0; index < controlledPages.Count; index++)
        {
            controlledPages[index].UpdatePageState(page);
            var hasOpenedAnotherPage = updateNumber != updateCount;
            if (hasOpenedAnotherPage)
                return;
        }

        if (lazyPages.ContainsKey(page))
            OpenLazyPage(page).Forget();
    }
}
