using Vantor.App;

namespace Vantor;

/// <summary>The page routes to monuments, statue squares and skins, for the game's --page switch.</summary>
public sealed class DecorationPageRoutes : IPageRoutes
{
    /// <summary>The time after which a menu of skins is certainly open.</summary>
    const int MenuOpeningMilliseconds = 900;

    static readonly Vector2 screenCentre = new(0.5f);

    static StatueBuildingView Monument => (StatueBuildingView)GameData.City.GetStatueBuildingByConfigId("lost_temple")!;

    public IEnumerable<PageRoute> Routes =>
    [
        new(DecorationPageNames.MonumentInfo, static () => RunAndComplete(static () => Monument.OnTapBuilding())),
        new("monument_rises", PlaceLastItem),
        new("monument_completes", CompleteMonument),
        CreatePopupRoute(DecorationPageNames.MonumentReward),
        CreatePopupRoute(DecorationPageNames.MonumentPhoto),
        new(BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE), EnterSquare),
        new("statue_shelf", OpenStatueList),
        new("statue_unveiled", static () => ShowSquareAndRun(static square => square.EditSquareStatue("analog_age", null))),
        new("statue_recast", static () => ShowSquareAndRun(static square => square.squareStatueModel!.AnimateUpgrade(StatuesLevel.GOLD))),
        .. CreateCitySkinRoutes("winter"),
        .. CreateCitySkinRoutes("autumn"),
        .. CreateCitySkinRoutes("lantern"),
        new("town_painter", PreviewCitySkinInMenu),
        CreateBuildingSkinsRoute(CityPages.BuildingSkins, BuildingType.PLAYER_HOUSE, previewedSkin: null),
        CreateBuildingSkinsRoute("skins_castle", BuildingType.PLAYER_HOUSE, "skin_little_castle"),
        CreateBuildingSkinsRoute("skins_gallery", BuildingType.GALLERY, "skin_observatory"),
    ];

    /// <summary>Creates two routes that show the city with a skin: one near the buildings, and one from far away.</summary>
    static PageRoute[] CreateCitySkinRoutes(string skinName) =>
    [
        new($"town_{skinName}", () => RunAndComplete(() => ApplyCitySkin(skinName))),
        new($"town_{skinName}_far", () => RunAndComplete(() => ApplyCitySkin(skinName).ShowCityCamera())),
    ];

    static PageRoute CreateBuildingSkinsRoute(string name, BuildingType type, string? previewedSkin) => new(name, async () =>
    {
        SkipSkinHelp("house");
        var building = GameData.City.GetBuildingViewByType(type)!;
        building.SetupSelection();
        CityPages.OpenPage(CityPages.BuildingSkins);
        await Wait.Milliseconds(MenuOpeningMilliseconds);
        if (previewedSkin is not null)
            World.Current.Scenes.Find<SkinsMenu>()!.PreviewSkin(previewedSkin);
    });

    /// <summary>Opens the skins of the city by a tap on the painter in the city, and previews one of them.</summary>
    static async Task PreviewCitySkinInMenu()
    {
        SkipSkinHelp("town");
        World.Current.Scenes.Find<CityPainterCharacter>()!.OnTapInteractableObj();

        // the menu must be open before it can preview a skin
        await Wait.Milliseconds(MenuOpeningMilliseconds);
        var citySkinsMenu = World.Current.Scenes.FindAll<SkinsMenu>().Find(static menu => menu.SkinType == SkinType.CITY)!;
        citySkinsMenu.PreviewSkin(skinId: "skin_lantern_town");
    }

    /// <summary>Prevents that the help popup of a skin menu opens, which normally appears at the first visit.</summary>
    static void SkipSkinHelp(string menuName) => PlayerPrefs.SetString(SkinsMenu.GetHelpSeenKey(menuName), "seen");

    /// <summary>Creates a route to a popup that celebrates a complete monument. The popup opens even if the player hasn't completed this monument.</summary>
    static PageRoute CreatePopupRoute(string popupName) => new(popupName, async () =>
    {
        var collection = GameData.CollectionSettings.GetCollectionDataById("lost_temple")!;
        var save = GameData.Collections.GetCollectionSaveByCollectionId("lost_temple");
        GameData.Collections.SetSelectedCollection(collection, save);
        Send(new TriggerChangePage(CityPages.EmptyPage));
        await Wait.Seconds(1);
        CityPages.OpenPopup(popupName);
    });

    /// <summary>Places the last missing item of a monument and opens the city, where a crane then completes the building.</summary>
    static async Task PlaceLastItem()
    {
        var collections = GameData.Collections;
        var set = PageRoute.GetOrThrowIfNull(collections.GetCollectionSaveByCollectionId("lost_temple"));
        await collections.AddItemCollection(set.collectionId, 5, isBigFive: true);
        set.placedItemsSlot = [1, 2, 3, 4, 5];
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Completes a monument, and waits until the popup with the reward opens.</summary>
    static async Task CompleteMonument()
    {
        await PlaceLastItem();
        await HelperCore.WaitUntil(static () => GameData.Pages.HasPopupOpen);
    }

    static async Task EnterSquare()
    {
        GameData.City.GetBuildingViewByType(BuildingType.STATUE_SQUARE)!.OnTapBuilding();
        await HelperCore.WaitUntil(static () => World.Current.Scenes.Find<SquareStatueBuildingMenu>() is { Object.IsActiveInHierarchy: true });
        await Wait.Seconds(1);
    }

    static async Task OpenStatueList()
    {
        await EnterSquare();
        World.Current.Scenes.Find<SquareStatueBuildingMenu>()!.OnClickEditStatue();
    }

    /// <summary>Moves the camera to a square with a statue, and then runs an action on this square.</summary>
    static Task ShowSquareAndRun(Action<SquareStatueBuildingView> action)
    {
        // hides all pages, so that the square is visible
        Send(new TriggerChangePage(CityPages.EmptyPage));

        var squares = GameData.City.BuildingsView.OfType<SquareStatueBuildingView>();
        var squareWithStatue = PageRoute.GetOrThrowIfNull(squares.FirstOrDefault(static square => square.GetAppliedStatue() is not null));
        var camera = squareWithStatue.modelComponent!.buildingCamera;
        HelperCore.ShowSecondaryCamera(camera, screenCentre, secondsUntilArrival: 0.1f, onArrived: () => action(squareWithStatue));
        return Task.CompletedTask;
    }

    static CitySkinSystem ApplyCitySkin(string skinName)
    {
        var skins = World.Current.Scenes.Find<CitySkinSystem>()!;
        skins.EditSkinCity($"skin_{skinName}_town");
        Send(new TriggerChangePage(CityPages.EmptyPage));
        return skins;
    }

    static Task RunAndComplete(Action action)
    {
        action();
        return Task.CompletedTask;
    }
}
