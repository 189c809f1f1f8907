namespace Vantor.RuntimeData;

/// <summary>State that the notice board shares with other pages.</summary>
public class RuntimeHubTasksData
{
    /// <summary>The tab to open next. NONE selects the tab of the last pinned notification.</summary>
    public HubTasksTab currentTab = HubTasksTab.NONE;

    /// <summary>The tab to restore after another popup has covered the notice board. Stored here because a change of language rebuilds the board.</summary>
    public string tabToRestore = "";

    /// <summary>The kind of the last pinned notification.</summary>
    public ToastNotificationType currentPinnedToast = ToastNotificationType.NONE;

    /// <summary>The set of Big 5 tasks to select when their page opens next.</summary>
    public string bigTasksIdSelected = "";
}

public class RuntimeHubTasksScriptable : RuntimeScriptable<RuntimeHubTasksData>;
