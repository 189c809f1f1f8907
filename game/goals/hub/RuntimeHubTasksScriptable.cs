namespace Vantor.RuntimeData;

/// <summary>What the notice board has to know of other screens.</summary>
public class RuntimeHubTasksData
{
    /// <summary>The tab on which it opens next; NONE lets the last toast decide.</summary>
    public HubTasksTab currentTab = HubTasksTab.NONE;

    /// <summary>The tab to which the player comes back from a window over the board; another language builds a new board meanwhile.</summary>
    public string coveredTab = "";

    /// <summary>What the pinned toast showed last.</summary>
    public ToastNotificationType currentPinnedToast = ToastNotificationType.NONE;

    /// <summary>The set of tasks at which the great finds open next.</summary>
    public string bigTasksIdSelected = "";
}

public class RuntimeHubTasksScriptable : RuntimeScriptable<RuntimeHubTasksData>;
