namespace Vantor.RuntimeData;

/// <summary>State of the notice board that other pages read or change.</summary>
public class RuntimeHubTasksData
{
    /// <summary>The tab that the notice board selects when it opens next. With NONE, the notice board chooses the tab itself.</summary>
    public HubTasksTab currentTab = HubTasksTab.NONE;

    /// <summary>
    /// The tab that was open before another popup covered the notice board. It is stored here, because a change of language builds the notice board anew, which
    /// would lose the tab.
    /// </summary>
    public string tabToRestore = "";

    /// <summary>The kind of the goal that is pinned to the upper edge of the notice board.</summary>
    public ToastNotificationType currentPinnedToast = ToastNotificationType.NONE;

    /// <summary>The ID of the set of Big 5 tasks that is selected when their page opens next.</summary>
    public string bigTasksIdSelected = "";
}

public class RuntimeHubTasksScriptable : RuntimeScriptable<RuntimeHubTasksData>;
