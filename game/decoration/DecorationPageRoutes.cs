using Vantor.App;

namespace Vantor;

/// <summary>The page routes to monuments, statue squares and skins, for the game's --page switch.</summary>
public sealed class DecorationPageRoutes : IPageRoutes
{
    static StatueBuildingView Monument => (StatueBuildingView)GameData.City.GetStatueBuildingByConfigId("lost_temple")!;

    public IEnumerable<PageRoute> Routes =>
    [
        new(DecorationPageNames.MonumentInfo, static () => RunAndComplete(static () => Monument.OnTapBuilding())),
        new("monument_rises", PlaceLastItem),
        new("monument_completes", static async () =>
        {
            await PlaceLastItem();
            await HelperCore.WaitUntil(static () => GameData.Pages.HasPopupOpen);
        }),
        CreatePopupRoute(DecorationPageNames.MonumentReward),
        CreatePopupRoute(DecorationPageNames.MonumentPhoto),
        new(BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE), EnterSquare),
        new("statue_shelf", static async () =>
        {
            await EnterSquare();
            World.Current.Scenes.Find<SquareStatueBuildingMenu>()!.OnClickEditStatue();
        }),
        new("statue_unveiled", static () => RunOnSquare(static square => square.EditSquareStatue("analog_age", null))),
        new("statue_recast", static () => RunOnSquare(static square => square.squareStatueModel!.AnimateUpgrade(StatuesLevel.GOLD))),
        .. ((string[])["winter", "autumn", "lantern"]).SelectMany(static skinName => (PageRoute[])
        [
            new($"town_{skinName}", () => RunAndComplete(() => ApplyCitySkin(skinName))),
            new($"town_{skinName}_far", () => RunAndComplete(() => ApplyCitySkin(skinName).ShowCityCamera())),
        ]),
        new("town_painter", static async () =>
        {
            PlayerPrefs.SetString("first_time_town_skins", "seen");
            World.Current.Scenes.Find<TownPainterCharacter>()!.OnTapInteractableObj();
            await Wait.Milliseconds(900);
            World.Current.Scenes.FindAll<SkinsMenu>().Find(static menu => menu.SkinType == SkinType.CITY)!.PreviewSkin("skin_lantern_town");
        }),
        CreateSkinsRoute(CityPages.BuildingSkins, BuildingType.PLAYER_HOUSE, null),
        CreateSkinsRoute("skins_castle", BuildingType.PLAYER_HOUSE, "skin_little_castle"),
        CreateSkinsRoute("skins_gallery", BuildingType.GALLERY, "skin_observatory"),
    ];

    /// <param name="skin">The skin to preview; null for none.</param>
    static PageRoute CreateSkinsRoute(string name, BuildingType type, string? skin) => new(name, async () =>
    {
        PlayerPrefs.SetString("first_time_house_skins", "seen");
        var building = GameData.City.GetBuildingViewByType(type)!;
        building.Select();
        CityPages.OpenPage(CityPages.BuildingSkins);
        await Wait.Milliseconds(900);
        if (skin is not null)
            World.Current.Scenes.Find<SkinsMenu>()!.PreviewSkin(skin);
    });

    /// <summary>Creates a route to a popup that celebrates a complete monument. The popup opens even if the player hasn't completed this monument.</summary>
    static PageRoute CreatePopupRoute(string popupName) => new(popupName, async () =>
    {
        var collections = GameData.Collections;
        collections.SetSelectedCollection(GameData.CollectionSettings.GetCollectionDataById("lost_temple")!,
            collections.GetCollectionSaveByCollectionId("lost_temple"));
        Send(new TriggerChangePage(CityPages.Transition));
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

    static async Task EnterSquare()
    {
        GameData.City.GetBuildingViewByType(BuildingType.STATUE_SQUARE)!.OnTapBuilding();
        await HelperCore.WaitUntil(static () => World.Current.Scenes.Find<SquareStatueBuildingMenu>() is { Object.IsActiveInHierarchy: true });
        await Wait.Seconds(1);
    }

    static Task RunOnSquare(Action<SquareStatueBuildingView> action) => RunAndComplete(() =>
    {
        Send(new TriggerChangePage(CityPages.Transition));
        var square = PageRoute.GetOrThrowIfNull(GameData.City.BuildingsView.OfType<SquareStatueBuildingView>()
            .FirstOrDefault(static view => view.GetAppliedStatue() is not null));
        HelperCore.ShowSecondaryCamera(square.modelComponent!.buildingCamera, screenPosition: new(0.5f),
            secondsUntilArrival: 0.1f, onArrived: () => action(square));
    });

    static CitySkinSystem ApplyCitySkin(string skinName)
    {
        var skins = World.Current.Scenes.Find<CitySkinSystem>()!;
        skins.EditSkinCity($"skin_{skinName}_town");
        Send(new TriggerChangePage(CityPages.Transition));
        return skins;
    }

    static Task RunAndComplete(Action action)
    {
        action();
        return Task.CompletedTask;
    }
}
