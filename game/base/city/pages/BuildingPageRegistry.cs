namespace Vantor;

/// <summary>
/// Registers the pages that open above the city when the player enters a building. Buildings with a scene of their own use <see cref="RoomRegistry"/>.
/// </summary>
public static class BuildingPageRegistry
{
    /// <summary>Registers the page that opens when the player enters a building.</summary>
    /// <param name="type">The type of the building; NONE if it has no type of its own.</param>
    /// <param name="variant">Distinguishes buildings of the same type, such as "aircraft". For the type NONE, the building's id without the
    /// ending "_path", such as "lighthouse" for "lighthouse_path".</param>
    /// <param name="buildMenu">Creates the page. Its content is filled in later, each time the page opens.</param>
    public static void RegisterMenuPage<T>(World world, BuildingType type, Func<SceneObject, T> buildMenu, string variant = "") where T : BaseBuildingMenu
    {
        var pageName = GetPageName(type, variant);
        var contentAddress = pageName;
        world.Assets.RegisterTemplate(contentAddress, parent => BuildContent(parent!));
        ScenePages.AddPage(world, new(pageName, AddEmptyPage));

        // the page creates its content each time it opens
        UIBasePage AddEmptyPage(SceneObject canvas) =>
            canvas.AddChild(pageName).FillParent().Add<CustomUIPageBuilding>(page => page.assetReference = contentAddress);

        SceneObject BuildContent(SceneObject parent)
        {
            var menu = buildMenu(parent);
            menu.SetBuilding(type, variant);
            AddPageToMenu<UIPage>(menu);
            return menu.Object;
        }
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
