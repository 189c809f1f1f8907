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
    int announcements;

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

    /// <summary>Tells every page the name that now counts; pages may come and go meanwhile. One that leads on as it opens has told all others a newer name.</summary>
    protected void Announce(string page)
    {
        var announcement = ++announcements;
        for (var index = 0; index < controlledPages.Count && announcement == announcements; index++)
            controlledPages[index].UpdatePageState(page);
    }
}
