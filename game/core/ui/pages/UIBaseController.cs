namespace Oskel.UI;

/// <summary>Base class for the controllers of pages, popups and sub-pages. It stores the name of the open page, and tells it to all its pages.</summary>
public abstract class UIBaseController : Component
{
    /// <summary>The pages of this controller, in the order in which they are told.</summary>
    public List<UIBasePage> controlledPages = [];

    /// <summary>Reacts to navigation events while the controller is enabled.</summary>
    public bool listenToGlobalEvents;

    /// <summary>True if this controller receives navigation events now. It then changes pages by such events too, so that the list of open pages stays
    /// correct.</summary>
    protected bool ReceivesEvents => listenToGlobalEvents && IsActiveAndEnabled;

    protected readonly Listeners listeners = new();
    readonly Dictionary<string, Func<UIBasePage>> lazyPages = [];
    int updateCount;
    string currentName = "";

    /// <summary>Adds the navigation events of this controller to <see cref="listeners"/>.</summary>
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
    public void AddLazyPage(string name, Func<UIBasePage> build) => lazyPages[name] = build;

    /// <summary>Checks whether one of its pages has this name.</summary>
    public bool HasPage(string name) => lazyPages.ContainsKey(name) || controlledPages.Exists(page => page.showOn.Contains(name));

    /// <summary>Creates all pages that haven't been opened yet.</summary>
    public void CreateAllPages()
    {
        foreach (var name in lazyPages.Keys.ToArray())
            AddPage(CreateLazyPage(name));
    }

    UIBasePage? CreateLazyPage(string name)
    {
        if (!lazyPages.Remove(name, out var build))
            return null;
        var page = build();
        page.Initialize(this);
        return page;
    }

    /// <summary>Creates a page and opens it one frame later, when its components have started.</summary>
    async Task OpenLazyPage(string name)
    {
        try
        {
            if (CreateLazyPage(name) is not { } page)
                return;
            await Wait.NextFrame();
            if (IsDestroyed || page.IsDestroyed)
                return;
            AddPage(page);
            page.UpdatePageState(currentName);
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            ReturnFromFailedPage();
            throw;
        }
    }

    /// <summary>Returns to a working page after one could not be shown.</summary>
    public virtual void ReturnFromFailedPage() { }

    /// <summary>Tells all pages which name is current now. Pages may be added or removed meanwhile. If a page opens another one at once, the loop ends, because
    /// that call has already told all pages the newer name.</summary>
    protected void UpdatePages(string page)
    {
        var announcement = ++updateCount;
        currentName = page;
        for (var index = 0; index < controlledPages.Count && announcement == updateCount; index++)
            controlledPages[index].UpdatePageState(page);
        if (lazyPages.ContainsKey(page) && announcement == updateCount)
            OpenLazyPage(page).Forget();
    }
}
