namespace Vantor;

/// <summary>Registers the collections building, the album of all items, and the data that both need.</summary>
public sealed class CollectionsFeature : IFeature
{
    public void AddTo(World world)
    {
        AddCollectionPages(world);
        AddAlbum(world);

        // stays loaded in all scenes, because the player can get the first item of a collection anywhere
        PersistentSystems.RegisterSystem(world,
            static owner => GlobalCollectionUnlockedView.Build(Canvas.Create("new collections", PersistentSystems.RewardsSortOrder + 1, owner).Object));
        PlanPreloading(world.GetSingleton<PreloadScriptablesController.PreloadPlan>());
    }

    static void AddCollectionPages(World world)
    {
        world.Scenes.Register(CollectionPageNames.SceneName, static _ => CollectionsScene.BuildScene());
        ScenePages.AddPage(world,
            new(CollectionPageNames.MainPage, CollectionsScene.BuildPage)
            {
                SceneName = CollectionPageNames.SceneName,
                KeepsTopBar = true,
                IsCreatedInAdvance = true,
            });

        // the building's page in the city only loads the scene above, and opens the main page there
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION),
            static canvas => RoomRegistry.AddRedirectPage(canvas, CollectionPageNames.SceneName, CollectionPageNames.MainPage)));
    }

    static void AddAlbum(World world)
    {
        ScenePages.AddPage(world, new(CollectionPageNames.CatalogPage, CatalogMenuView.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 20,
            CatalogNotificationTrigger.AddAlbumButton, isFeatureUnlocked: CatalogNotificationTrigger.HasEarnedBox);
    }

    static void PlanPreloading(PreloadScriptablesController.PreloadPlan plan)
    {
        // both are also loaded during a visit to another city, because the player can buy boxes with new items there
        plan.DataToPreload.Add(new(GameData.Get<RuntimeCollectionsScriptable>(),
            EndpointType.GetCollectionInfo, $"{BuildingType.COLLECTION}", PreloadType.NewItemInventoryUpdated, canLoadDuringVisit: true));
        plan.DataToPreload.Add(new(GameData.Get<RuntimeCatalogScriptable>(),
            EndpointType.GetCatalogInfo, $"{GameFeature.CATALOG}", PreloadType.NewItemInventoryUpdated, canLoadDuringVisit: true));

        // the collections building also needs the album's data
        plan.EndpointsNeededByFeatures.Add(new($"{BuildingType.COLLECTION}", EndpointType.GetCatalogInfo));
    }
}
