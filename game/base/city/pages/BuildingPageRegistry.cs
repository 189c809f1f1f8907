namespace Vantor;

/// <summary>
/// Registers the pages that open above the city when the player enters a building. Buildings with a scene of their own use <see cref="RoomRegistry"/>.
/// </summary>
public static class BuildingPageRegistry
{
    /// <summary>Registers the page that opens when the player enters a building of this type. The page creates its menu each time it opens.</summary>
    /// <param name="type">The type of the building; NONE if it has no type of its own.</param>
    /// <param name="variant">
    /// Distinguishes buildings of the same type. For the type NONE, the building's id without the ending "_path", such as "lighthouse".
    /// </param>
    /// <param name="isCoveredWhileLoading">
    /// True if a loading overlay covers the screen until the page is shown. It isn't needed if the city stays visible behind the page.
    /// </param>
    public static void RegisterMenuPage<T>(World world, BuildingType type, Func<SceneObject, T> buildMenu, string variant = "",
        bool isCoveredWhileLoading = true) where T : BaseBuildingMenu
    {
        // the page is empty until it opens. It then creates the menu that is registered with this address
        var pageName = GetPageName(type, variant);
        var menuAddress = pageName;
        world.Assets.RegisterTemplate(menuAddress, page => CreateMenuOnPage(page!));
        ScenePages.AddPage(world, new(pageName, AddEmptyPage));

        UIBasePage AddEmptyPage(SceneObject canvas) => canvas.AddChild(pageName).FillParent().Add<CustomUIPageBuilding>(page =>
        {
            page.assetReference = menuAddress;
            page.fadeTransition = isCoveredWhileLoading;
        });

        SceneObject CreateMenuOnPage(SceneObject page)
        {
            var menu = buildMenu(page);
            menu.SetBuilding(type, variant);
            AddPageComponent<UIPage>(menu);
            return menu.Object;
        }
    }

    /// <summary>Adds a page component to the object of a building's menu. It makes the menu fill in its content whenever the menu is shown.</summary>
    public static T AddPageComponent<T>(BaseBuildingMenu menu) where T : UIPage, new()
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
