namespace Vantor;

/// <summary>The insides of buildings, as pages over the city.</summary>
public static class Interiors
{
    /// <summary>Registers what stands in a building. The page loads behind the gates each time it opens, and leads back when that fails.</summary>
    /// <param name="type">None for a building that has no type of its own.</param>
    /// <param name="variant">Tells buildings of one type apart, such as "aircraft"; without a type it is the path's name.</param>
    /// <param name="build">Builds the menu, hidden; it fills itself when it opens.</param>
    public static void Add<T>(World world, BuildingType type, Func<SceneObject, T> build, string variant = "") where T : BaseBuildingMenu
    {
        var name = NameOf(type, variant);
        world.Assets.RegisterTemplate(name, parent =>
        {
            var menu = build(parent!);
            menu.Belong(type, variant);
            PageOf<UIPage>(menu);
            return menu.Object;
        });
        ScenePages.Add(world, new(name, canvas => canvas.Child(name).Filling().Add<CustomUIPageBuilding>(page => page.assetReference = name)));
    }

    /// <summary>The page of a menu, which fills itself when it opens.</summary>
    public static T PageOf<T>(BaseBuildingMenu menu) where T : UIPage, new()
    {
        var page = menu.Object.Get<T>() ?? menu.Object.Add<T>();
        page.onEnterPage.Add(menu.FillMenu);
        page.onExitPage.Add(menu.Exit);
        return page;
    }

    /// <summary>The page inside a building, as <see cref="HelperCity.GetPageBuilding"/> names it.</summary>
    public static string NameOf(BuildingType type, string variant = "") => $"IN_{DatabaseBuildingsScriptable.JoinName(type, variant)}".ToUpperInvariant();
}
