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
        CreateWebRequestController();
        var screens = StartUpScreens.CreateScreens(parent: null);
        var view = LoadingView.Build(parent: null);
        AddGameControllers();
        AddInitialization(view, screens.downloadScreens);
    }

    /// <summary>Adds the components that run until the game ends.</summary>
    static void AddGameControllers()
    {
        var game = new SceneObject("game");
        game.Add<GameUpdateController>();
        game.Add<IdleTimerResetController>();
        game.Add<GameInitializationController>();
        PersistentSystems.CreateAllSystems(new SceneObject("lasting systems"));
    }

    /// <summary>Adds the component that starts the game step by step, and the one that opens the city afterwards.</summary>
    static void AddInitialization(LoadingView view, DownloadScreens downloadScreens)
    {
        var start = new SceneObject("start");
        var initialization = start.Add<LoadingInitializationController>(controller =>
        {
            controller.loadingBar = view.loadingBar;
            controller.groupNameText = view.groupNameText;
            controller.supportButton = view.supportButton;
            controller.initializationGroups = CreateInitializationGroups(downloadScreens);
        });
        start.Add<GameInitializationFlowController>(flow => flow.initializationController = initialization);
        AddFreezeReports(initialization);
    }

    /// <summary>Creates the object that sends requests to the server. It is created when its instance is used for the first time.</summary>
    static void CreateWebRequestController() => _ = WebRequestController.Instance;

    /// <summary>Creates the steps of the game's start, in their order. The name of each group is also the key of the text that is shown meanwhile.</summary>
    static InitializableSystemGroup[] CreateInitializationGroups(DownloadScreens downloadScreens)
    {
        var services = World.Current.GetSingleton<PlatformServices>();
        return
        [
            new("start_identity", CreateSystem<FirebaseController>()),
            new("start_sign_in", CreateSystem<SignOnController>(system => system.gamesService = services.Games)) { waitsForPlayer = true },
            new("start_services",
                CreateSystem<InitializeCustomIDsController>(),
                CreateSystem<DevToDevInitializationController>(),
                CreateSystem<SingularInitializationController>(),
                CreateSystem<FacebookInitializationController>(system => system.social = services.Social)),
            new("start_server", CreateSystem<BackendSegmentationFinderSystem>()),
            new("start_settings", CreateSystem<InitializeScriptableDatabasesSystem>()),
            new("start_player", CreateSystem<SaveGameController>()),
            new("start_language",
                CreateSystem<LanguageInitializationController>(),
                CreateSystem<PrivacyPolicyInitializationController>(),
                CreateSystem<DownloadFilesController>(system => system.SetScreens(downloadScreens))) { waitsForPlayer = true },
            new("start_things", CreateSystem<InitializePlayerDataStructureSystem>()),
            new("start_city", CreateSystem<PreloadScriptablesController>(), CreateSystem<LocalNotificationController>()),
        ];
    }

    /// <summary>Adds the component that reports slow steps of the start. It ignores steps that wait for the player.</summary>
    static void AddFreezeReports(LoadingInitializationController loading) => new SceneObject("freeze watch").Add<CheckLoadingFreezeController>(watch =>
    {
        watch.loadingInitializationController = loading;
        watch.checkGroupDictionary = loading.initializationGroups
            .Where(static group => !group.waitsForPlayer)
            .ToDictionary(static group => group.groupName, static group => new CheckGroup(group.groupName, group.systems));
    });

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
        // the soft reset activates this object if the game must restart completely
        var fullReset = new SceneObject("full reset");
        fullReset.SetActive(false);
        fullReset.Add<FullResetController>();

        // this picture covers the screen during the full reset, which destroys the loading screen
        var pictureCanvas = Canvas.Create("picture of the town", CanvasSortOrder.LoadingOverlays, fullReset);
        CityPictureFactory.AddCityPicture(pictureCanvas.Object);

        new SceneObject("reset").Add<SoftResetController>(reset => reset.completeReseter = fullReset);
    }
}
