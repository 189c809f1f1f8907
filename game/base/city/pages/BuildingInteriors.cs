namespace Vantor;

/// <summary>Pages inside buildings that open above the city, without a scene of their own.</summary>
public static class BuildingInteriors
{
    /// <summary>Registers the page inside a building. It is loaded each time it opens. If loading fails, the player returns to the city.</summary>
    /// <param name="type">NONE for a building without a type of its own.</param>
    /// <param name="variant">Distinguishes buildings of the same type, such as "aircraft". For the type NONE, the name of the building path.</param>
    /// <param name="build">Builds the menu, which is hidden at first. It is filled each time it opens.</param>
    public static void Add<T>(World world, BuildingType type, Func<SceneObject, T> build, string variant = "") where T : BaseBuildingMenu
    {
        var name = GetPageName(type, variant);
        world.Assets.RegisterTemplate(name, parent =>
        {
            var menu = build(parent!);
            menu.SetBuilding(type, variant);
            CreatePage<UIPage>(menu);
            return menu.Object;
        });
        ScenePages.Add(world, new(name, canvas => canvas.Child(name).FillParent().Add<CustomUIPageBuilding>(page => page.assetReference = name)));
    }

    /// <summary>Returns the page of a menu. The menu is filled each time the page opens.</summary>
    public static T CreatePage<T>(BaseBuildingMenu menu) where T : UIPage, new()
    {
        var page = menu.Object.Get<T>() ?? menu.Object.Add<T>();
        page.onEnterPage.Add(menu.FillMenu);
        page.onExitPage.Add(menu.Exit);
        return page;
    }

    /// <summary>Returns the name of the page inside a building, which is the same as <see cref="HelperCity.GetPageBuilding"/> returns.</summary>
    public static string GetPageName(BuildingType type, string variant = "") => $"IN_{DatabaseBuildingsScriptable.JoinName(type, variant)}".ToUpperInvariant();
}
