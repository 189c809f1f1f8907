namespace Vantor;

/// <summary>Defines a page of the notice board and its tab. All classes that derive from it are found and added automatically.</summary>
public abstract class HubTasksPageDefinition
{
    static readonly HubTasksPageDefinition[] allPages =
        [.. ImplementationFinder.CreateAll<HubTasksPageDefinition>().OrderBy(static page => page.TabOrderFromLeft)];

    /// <summary>All pages of the notice board, in the order of their tabs from left to right.</summary>
    public static IReadOnlyList<HubTasksPageDefinition> AllPages => allPages;

    /// <summary>Returns the name of the page that belongs to the tab, or an empty string if there is none.</summary>
    public static string GetTabPageName(HubTasksTab tab) => Array.Find(allPages, page => page.Tab == tab)?.TabPageName ?? "";

    public abstract int TabOrderFromLeft { get; }

    public abstract HubTasksTab Tab { get; }

    /// <summary>The name under which the page is opened.</summary>
    public abstract string TabPageName { get; }

    /// <summary>The key of the tab's title in the text table.</summary>
    public abstract string TabTitleTextKey { get; }

    public abstract int RequiredLevel { get; }

    public virtual bool IsUnlocked() => GameData.PlayerStatus.level >= RequiredLevel;

    /// <summary>Returns how many rewards the player can collect on the page.</summary>
    public abstract int CountCollectableRewards();

    /// <summary>Returns whether the page contains goals that the player hasn't seen yet.</summary>
    public virtual bool HasNewGoals() => false;

    /// <summary>Builds the page as a part of the notice board.</summary>
    public abstract UIPage BuildPage(SceneObject parent);
}
