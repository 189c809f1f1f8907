namespace Vantor.App;

/// <summary>Adds the scenes that start and restart the game.</summary>
public sealed class StartUpScenesFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register(GameSceneNames.Loading, static _ => BuildLoadingScene());
        world.Scenes.Register(GameSceneNames.GameRestart, static _ => BuildResetScene());
    }

    static void BuildLoadingScene()
    {
        AnalyticsSystemFactory.AddAnalyticsToCurrentWorld();
        _ = WebRequestController.Instance;
        var screens = StartUpScreens.CreateScreens(null);
        var view = LoadingView.Build(null);
        var game = new SceneObject("game");
        game.Add<GameUpdateController>();
        game.Add<IdleTimerResetController>();
        game.Add<GameInitializationController>();
        PersistentSystems.CreateAllSystems(new SceneObject("lasting systems"));

        var start = new SceneObject("start");
        var loading = start.Add<LoadingInitializationController>(controller =>
        {
            (controller.loadingBar, controller.groupNameText, controller.supportButton) = view;
            controller.initializationGroups =
            [
                new("start_identity", CreateSystem<FirebaseController>()),
                new("start_sign_in",
                    CreateSystem<SignOnController>(static system => system.gamesService =
                        World.Current.GetSingleton<PlatformServices>().Games)) { waitsForPlayer = true },
                new("start_services",
                    CreateSystem<InitializeCustomIDsController>(),
                    CreateSystem<DevToDevInitializationController>(),
                    CreateSystem<SingularInitializationController>(),
                    CreateSystem<FacebookInitializationController>(static system => system.social = World.Current.GetSingleton<PlatformServices>().Social)),
                new("start_server", CreateSystem<BackendSegmentationFinderSystem>()),
                new("start_settings", CreateSystem<InitializeScriptableDatabasesSystem>()),
                new("start_player", CreateSystem<SaveGameController>()),
                new("start_language",
                    CreateSystem<LanguageInitializationController>(),
                    CreateSystem<PrivacyPolicyInitializationController>(),
                    CreateSystem<DownloadFilesController>(system => system.SetScreens(screens.downloadScreens))) { waitsForPlayer = true },
                new("start_things", CreateSystem<InitializePlayerDataStructureSystem>()),
                new("start_city", CreateSystem<PreloadScriptablesController>(), CreateSystem<LocalNotificationController>()),
            ];
        });
        start.Add<GameInitializationFlowController>(flow => flow.initializationController = loading);
        new SceneObject("freeze watch").Add<CheckLoadingFreezeController>(watch =>
        {
            watch.loadingInitializationController = loading;
            watch.checkGroupDictionary = loading.initializationGroups
                .Where(static group => !group.waitsForPlayer)
                .ToDictionary(static group => group.groupName, static group => new CheckGroup(group.groupName, group.systems));
        });
    }

    /// <summary>Creates an initialisation system on an inactive object. The system starts when its object is activated.</summary>
    static SystemAndStatusPair CreateSystem<T>(Action<T>? configure = null) where T : InitializationSystem, new()
    {
        var status = new RuntimeSystemInitializedScriptable(typeof(T).Name);
        var systemObject = new SceneObject(typeof(T).Name);
        systemObject.SetActive(false);
        systemObject.Add<T>(system =>
        {
            system.initializationState = status;
            configure?.Invoke(system);
        });
        return new(systemObject, status);
    }

    static void BuildResetScene()
    {
        var fullReset = new SceneObject("full reset");
        fullReset.SetActive(false);
        fullReset.Add<FullResetController>();

        // the reset has a town picture of its own, because the picture on the loading screen is destroyed during the reset
        CityPictureFactory.AddCityPicture(Canvas.Create("picture of the town", CanvasSortOrder.LoadingOverlays, fullReset).Object);
        new SceneObject("reset").Add<SoftResetController>(reset => reset.completeReseter = fullReset);
    }
}
