namespace Vantor;

/// <summary>A page of the notice board with its tab. All subclasses are found and added automatically.</summary>
public abstract class HubSheet
{
    static readonly HubSheet[] all = [.. Kinds.Make<HubSheet>().OrderBy(static sheet => sheet.Order)];

    /// <summary>All pages, from left to right.</summary>
    public static IReadOnlyList<HubSheet> All => all;

    /// <summary>Returns the name of the tab's sub-page, or an empty string if there is none.</summary>
    public static string GetTab(HubTasksTab tab) => Array.Find(all, sheet => sheet.Tab == tab)?.Page ?? "";

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    public abstract int Order { get; }

    public abstract HubTasksTab Tab { get; }

    /// <summary>The name of the sub-page.</summary>
    public abstract string Page { get; }

    /// <summary>The localisation key of the tab's title.</summary>
    public abstract string Title { get; }

    public abstract int UnlockLevel { get; }

    public virtual bool IsUnlocked() => Player.playerStatus.level >= UnlockLevel;

    /// <summary>Returns how many rewards can be collected on the page.</summary>
    public abstract int CountReady();

    /// <summary>True if the page contains goals that the player hasn't seen.</summary>
    public virtual bool HasNew() => false;

    /// <summary>Builds the page inside the notice board.</summary>
    public abstract UIPage Build(SceneObject place);
}
