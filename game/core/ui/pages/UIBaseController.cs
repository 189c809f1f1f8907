namespace Oskel.UI;

/// <summary>Holds the name of what one layer of the screen shows, and tells it to the pages of that layer.</summary>
public abstract class UIBaseController : Component
{
    /// <summary>The pages that hear this controller, in that order.</summary>
    public List<UIBasePage> controlledPages = [];

    /// <summary>Also obeys the navigation commands on the event bus while it is enabled.</summary>
    public bool listenToGlobalEvents;

    /// <summary>The navigation commands reach it right now. What it does by itself it then does by command, so that whoever keeps count of the screen hears of it.</summary>
    protected bool HearsCommands => listenToGlobalEvents && IsActiveAndEnabled;

    protected readonly Listeners listeners = new();
    readonly Dictionary<string, Func<UIBasePage>> laterPages = [];
    int announcements;
    string announced = "";

    /// <summary>Adds the navigation commands of this layer to <see cref="listeners"/>.</summary>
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

    /// <summary>Adds a page that is built when its name first counts.</summary>
    public void AddLater(string name, Func<UIBasePage> build) => laterPages[name] = build;

    /// <summary>Whether one of its pages bears a name.</summary>
    public bool Knows(string name) => laterPages.ContainsKey(name) || controlledPages.Exists(page => page.showOn.Contains(name));

    /// <summary>Builds all pages that nobody has opened yet.</summary>
    public void BuildAll()
    {
        foreach (var name in laterPages.Keys.ToArray())
            AddPage(BuildLater(name));
    }

    UIBasePage? BuildLater(string name)
    {
        if (!laterPages.Remove(name, out var build))
            return null;
        var page = build();
        page.Initialize(this);
        return page;
    }

    /// <summary>A new page opens once its parts have started.</summary>
    async Task OpenFirst(string name)
    {
        try
        {
            if (BuildLater(name) is not { } page)
                return;
            await Wait.NextFrame();
            if (IsDestroyed || page.IsDestroyed)
                return;
            AddPage(page);
            page.UpdatePageState(announced);
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            LeadBack();
            throw;
        }
    }

    /// <summary>From a page that could not be shown to where the player can go on.</summary>
    public virtual void LeadBack() { }

    /// <summary>Tells every page the name that now counts; pages may come and go meanwhile. One that leads on as it opens has told all others a newer name.</summary>
    protected void Announce(string page)
    {
        var announcement = ++announcements;
        announced = page;
        for (var index = 0; index < controlledPages.Count && announcement == announcements; index++)
            controlledPages[index].UpdatePageState(page);
        if (laterPages.ContainsKey(page) && announcement == announcements)
            OpenFirst(page).Forget();
    }
}
