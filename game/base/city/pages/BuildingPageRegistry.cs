namespace Vantor;

/// <summary>
/// Registers the pages that open above the city when the player enters a building. Buildings with a scene of their own use <see cref="RoomRegistry"/>.
/// </summary>
public static class BuildingPageRegistry
{
    /// <summary>Registers the page that opens when the player enters a building of this type. The page builds its menu each time it opens.</summary>
    public static void RegisterMenuPage<T>(World world, BuildingType type, Func<SceneObject, T> buildMenu) where T : BaseBuildingMenu
    {
        var pageName = GetPageName(type);
        var menuAddress = pageName;
        world.Assets.RegisterTemplate(menuAddress, parent => BuildMenu(parent!));
        ScenePages.AddPage(world, new(pageName, AddEmptyPage));

        SceneObject BuildMenu(SceneObject page)
        {
            var menu = buildMenu(page);
            menu.SetBuilding(type, variant: "");
            AddPageToMenu<UIPage>(menu);
            return menu.Object;
        }

        UIBasePage AddEmptyPage(SceneObject canvas) =>
            canvas.AddChild(pageName).FillParent().Add<CustomUIPageBuilding>(page => page.assetReference = menuAddress);
    }

    /// <summary>Adds a page component to the object of a building's menu. Whenever the page opens, the menu fills in its content.</summary>
    public static T AddPageToMenu<T>(BaseBuildingMenu menu) where T : UIPage, new()
    {
        var page = menu.Object.Get<T>() ?? menu.Object.Add<T>();
        page.onEnterPage.Add(menu.FillMenu);
        page.onExitPage.Add(menu.Exit);
        return page;
    }

    /// <summary>
    /// Returns the name of the page that opens when the player enters the building. <see cref="HelperCity.GetPageBuilding"/> returns the same name.
    /// </summary>
    public static string GetPageName(BuildingType type, string variant = "") =>
        $"IN_{DatabaseBuildingsScriptable.JoinTypeAndVariant(type, variant)}".ToUpperInvariant();
}
