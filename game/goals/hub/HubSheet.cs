namespace Vantor;

/// <summary>One sheet of the notice board, with the sign that leads to it. It lies in the folder of its feature, and is found by itself.</summary>
public abstract class HubSheet
{
    static readonly HubSheet[] all = [.. Kinds.Make<HubSheet>().OrderBy(static sheet => sheet.Order)];

    /// <summary>From left to right.</summary>
    public static IReadOnlyList<HubSheet> All => all;

    /// <summary>The sub-page that a tab opens; empty for none.</summary>
    public static string GetTab(HubTasksTab tab) => Array.Find(all, sheet => sheet.Tab == tab)?.Page ?? "";

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    public abstract int Order { get; }

    public abstract HubTasksTab Tab { get; }

    /// <summary>The name of its sub-page.</summary>
    public abstract string Page { get; }

    /// <summary>The key of what stands on its sign.</summary>
    public abstract string Title { get; }

    public abstract int UnlockLevel { get; }

    public virtual bool IsUnlocked() => Player.playerStatus.level >= UnlockLevel;

    /// <summary>Rewards that wait for the player there.</summary>
    public abstract int CountReady();

    /// <summary>Goals hang there that the player hasn't seen.</summary>
    public virtual bool HasNew() => false;

    /// <summary>Builds the sheet on its part of the board.</summary>
    public abstract UIPage Build(SceneObject place);
}
