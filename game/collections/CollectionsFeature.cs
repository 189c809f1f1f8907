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

        // a tap on the building in the city opens an empty page, which loads the scene and then opens the main page
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION), static canvas =>
            RoomRegistry.AddRedirectPage(canvas, targetScene: CollectionPageNames.SceneName, targetPage: CollectionPageNames.MainPage)));
    }

    static void AddAlbum(World world)
    {
        ScenePages.AddPage(world, new(CollectionPageNames.CatalogPage, CatalogMenuView.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, positionInArea: 20,
            CatalogNotificationTrigger.AddAlbumButton, isFeatureUnlocked: CatalogNotificationTrigger.HasEarnedBox);
    }

    static void PlanPreloading(PreloadScriptablesController.PreloadPlan plan)
    {
        const string collections = nameof(BuildingType.COLLECTION), album = nameof(GameFeature.CATALOG);
        plan.DataToPreload.Add(CreatePreloading(GameData.Get<RuntimeCollectionsScriptable>(), EndpointType.GetCollectionInfo, collections));
        plan.DataToPreload.Add(CreatePreloading(GameData.Get<RuntimeCatalogScriptable>(), EndpointType.GetCatalogInfo, album));

        // the collections building also needs the album's data
        plan.EndpointsNeededByFeatures.Add(new(collections, EndpointType.GetCatalogInfo));
    }

    /// <summary>Creates the entry for data that is loaded when the game starts, and again when the player gets new items, also in another city.</summary>
    static PreloadConfigData CreatePreloading(ILoad data, OperationPath endpoint, string feature) =>
        new(data, endpoint, feature, PreloadType.NewItemInventoryUpdated, canLoadDuringVisit: true);
}
