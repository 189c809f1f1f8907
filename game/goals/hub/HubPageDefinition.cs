namespace Vantor;

/// <summary>A page of the notice board with its tab. All subclasses are found and added automatically.</summary>
public abstract class HubPageDefinition
{
    static readonly HubPageDefinition[] all = [.. Kinds.CreateAll<HubPageDefinition>().OrderBy(static sheet => sheet.Order)];

    /// <summary>All pages, from left to right.</summary>
    public static IReadOnlyList<HubPageDefinition> All => all;

    /// <summary>Returns the name of the tab's sub-page, or an empty string if there is none.</summary>
    public static string GetSubPageName(HubTasksTab tab) => Array.Find(all, sheet => sheet.Tab == tab)?.SubPageName ?? "";

    protected static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    public abstract int Order { get; }

    public abstract HubTasksTab Tab { get; }

    /// <summary>The name of the sub-page.</summary>
    public abstract string SubPageName { get; }

    /// <summary>The localisation key of the tab's title.</summary>
    public abstract string TitleKey { get; }

    public abstract int UnlockLevel { get; }

    public virtual bool IsUnlocked() => Player.playerStatus.level >= UnlockLevel;

    /// <summary>Returns how many rewards can be collected on the page.</summary>
    public abstract int CountCollectableRewards();

    /// <summary>True if the page contains goals that the player hasn't seen.</summary>
    public virtual bool HasNewGoals() => false;

    /// <summary>Builds the page inside the notice board.</summary>
    public abstract UIPage Build(SceneObject place);
}
