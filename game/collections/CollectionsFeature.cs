namespace Vantor;

/// <summary>Registers the collections building, the album of all items, and the data that both need.</summary>
public sealed class CollectionsFeature : IFeature
{
    public void AddTo(World world)
    {
        AddCollectionPages(world);
        AddAlbum(world);

        // the view that presents a new collection exists in all scenes, because the player can get the first item of a collection anywhere
        PersistentSystems.RegisterSystem(world, BuildNewCollectionView);
        PlanPreloading(world.GetSingleton<PreloadScriptablesController.PreloadPlan>());
    }

    static void BuildNewCollectionView(SceneObject owner)
    {
        const int sortOrder = PersistentSystems.RewardsSortOrder + 1;
        GlobalCollectionUnlockedView.Build(Canvas.Create("new collections", sortOrder, owner).Object);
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

        // a tap on the building in the city opens this other page, which loads the scene and then opens the main page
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
        // Both are loaded again when the player gets new items. This also happens in another player's city, because boxes with items are sold there.
        plan.DataToPreload.Add(new(GameData.Get<RuntimeCollectionsScriptable>(),
            EndpointType.GetCollectionInfo, $"{BuildingType.COLLECTION}", PreloadType.NewItemInventoryUpdated, canLoadDuringVisit: true));
        plan.DataToPreload.Add(new(GameData.Get<RuntimeCatalogScriptable>(),
            EndpointType.GetCatalogInfo, $"{GameFeature.CATALOG}", PreloadType.NewItemInventoryUpdated, canLoadDuringVisit: true));

        // the collections building also needs the album's data
        plan.EndpointsNeededByFeatures.Add(new($"{BuildingType.COLLECTION}", EndpointType.GetCatalogInfo));
    }
}
