namespace Vantor;

/// <summary>Panel that a tab of the build menu shows instead of cards. The feature that the tab belongs to implements it.</summary>
public interface IBuildMenuPanel
{
    /// <summary>Prepares the panel. Called once, before it is shown for the first time.</summary>
    /// <param name="onPreviewCallback">Called each time the player previews an entry of the panel.</param>
    void PreFill(Action onPreviewCallback);

    /// <summary>Shows the panel with its current content.</summary>
    void Fill();

    void Close();

    /// <summary>Returns the number of entries in this panel that the player hasn't seen yet.</summary>
    int GetAmountNotices();
}

/// <summary>Registry of the build menu's tabs that show their own panel instead of cards.</summary>
public sealed class BuildMenuPanelRegistry
{
    readonly Dictionary<BuildingCategoryType, Func<SceneObject, IBuildMenuPanel>> panels = [];

    public static void AddPanel(World world, BuildingCategoryType tab, Func<SceneObject, IBuildMenuPanel> createPanel) =>
        world.GetSingleton<BuildMenuPanelRegistry>().panels[tab] = createPanel;

    internal static Func<SceneObject, IBuildMenuPanel>? FindPanelFactory(BuildingCategoryType tab) =>
        World.Current.GetSingleton<BuildMenuPanelRegistry>().panels.GetValueOrDefault(tab);
}
