namespace Vantor;

/// <summary>What a tab of the build menu shows in the place of cards. It lies with its feature.</summary>
public interface IBuildMenuPanel
{
    /// <param name="onPreviewCallback">Runs after each change of what it shows.</param>
    void PreFill(Action onPreviewCallback);

    void Fill();

    void Close();

    /// <summary>How much of it the player has not looked at yet.</summary>
    int GetAmountNotices();
}

/// <summary>The tabs of the build menu that have a panel of their own.</summary>
public sealed class BuildMenuPanels
{
    readonly Dictionary<BuildingCategoryType, Func<SceneObject, IBuildMenuPanel>> panels = [];

    public static void Add(World world, BuildingCategoryType tab, Func<SceneObject, IBuildMenuPanel> build) => world.Slot<BuildMenuPanels>().panels[tab] = build;

    internal static Func<SceneObject, IBuildMenuPanel>? Of(BuildingCategoryType tab) => World.Current.Slot<BuildMenuPanels>().panels.GetValueOrDefault(tab);
}
