using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>Registers a separate scene for each screen that can appear while the game starts, so that it can be opened for tests and screenshots.</summary>
public sealed class StartScreenTestScenesFeature : IFeature
{
    const string ExampleError = "Reading the answer took longer than 15 s (player/game-state)", ExampleFolder = "/home/ada/.local/share/Vantor";
    const long ExampleDownloadBytes = 85_000_000;

    /// <summary>The scenes whose screen opens when it receives an event, with this event.</summary>
    static readonly Dictionary<string, GameEvent> eventsByScene = new()
    {
        ["settings"] = new TriggerOpenPopup(PopupSettings.PageName),
        ["sign-in"] = new TriggerSignInSelection(isFirstSignOn: true),
        ["sign-in-error"] = new TriggerSignInError(failedToLinkAccount: false, failedToSignIn: true),
        ["link-error"] = new TriggerSignInError(failedToLinkAccount: true, failedToSignIn: false),
        ["privacy"] = new TriggerPrivacyPopup(),
        ["disconnected"] = new TriggerPlayerDisconnected(500, ExampleError),
        ["disk-full"] = CreateStorageError(StorageError.DiskFull, $"{ExampleFolder}/server"),
        ["no-access"] = CreateStorageError(StorageError.NoAccess, $"{ExampleFolder}/identity.json"),
        ["damaged"] = CreateStorageError(StorageError.Damaged, $"{ExampleFolder}/server/players.db"),
        ["in-use"] = CreateStorageError(StorageError.InUse, $"{ExampleFolder}/preferences.json"),
        ["folder-in-use"] = CreateStorageError(StorageError.OpenTwice, $"{ExampleFolder}/server"),
        ["older-copy"] = new OnOlderBackupLoaded(),
        ["unknown-player"] = new TriggerSignInError(failedToLinkAccount: false, failedToSignIn: false, isPlayerUnknown: true),
        ["no-internet"] = new TriggerNoInternetError(),
        ["maintenance"] = new TriggerServerMaintenance("18:30"),
        ["version"] = new TriggerServerVersionLock(),
    };

    static TriggerPlayerDisconnected CreateStorageError(StorageError error, string path) => new((int)error, path);

    public void AddTo(World world)
    {
        RegisterPopups(world);
        RegisterLoadingScreens(world);

        // content/art/town.jpg and evening.jpg are screenshots of these scenes. Take new ones with --quality high --size 2304x1296 --after 4
        RegisterTownView(world, "postcard", cameraPosition: new(-46, 36, 84), direction: new(50, -27, -80), skin: "");
        RegisterTownView(world, "postcard in the evening", cameraPosition: new(-26, 13, 42), direction: new(34, -8, -50), skin: "skin_lantern_town");
    }

    static void RegisterPopups(World world)
    {
        foreach (var (sceneName, openingEvent) in eventsByScene)
            RegisterScreen(world, sceneName, _ => Send(openingEvent));
        RegisterScreen(world, "quit", static screens => screens.quitGamePopup.thisPopup.DoPageOpen());
        RegisterScreen(world, "warm-up", static _ => Kicmp.RequestLaunchWarmupConsentInformation(continueAction: static () => { }));

        // the texts of these screens contain the path of the data folder
        RegisterScreen(world, "terms", static _ => ShowWithExamplePath(GameLinks.ShowTerms));
        RegisterScreen(world, "privacy-policy", static _ => ShowWithExamplePath(GameLinks.ShowPrivacy));
        RegisterScreen(world, "support", static _ => ShowWithExamplePath(UserSupport.ShowHelp));
    }

    static void RegisterLoadingScreens(World world)
    {
        RegisterScreen(world, "download", static screens => ShowDownloadQuestion(screens.downloadScreens));
        RegisterScreen(world, "downloading", static screens => ShowDownloadProgress(screens.downloadScreens));

        RegisterLoadingView(world, "loading", "start_city");
        RegisterLoadingView(world, "loading-takes-long", "start_waiting");
        foreach (var type in Enum.GetValues<LoadingScreenType>())
            if (type != LoadingScreenType.NONE)
                RegisterLoadingOverlay(world, type);
    }

    /// <summary>Registers a scene that creates all start screens, and then shows one of them with the given action.</summary>
    static void RegisterScreen(World world, string name, Action<StartUpScreens> show) => world.Scenes.Register(name, _ => ShowScreen(show));

    /// <summary>Shows a message in which the path of the data folder appears. Replaces the real path by an example, so that no screenshot contains
    /// it.</summary>
    static void ShowWithExamplePath(Action showMessage)
    {
        var realPath = DataFolder.FolderPath;
        DataFolder.FolderPath = ExampleFolder;
        showMessage();
        DataFolder.FolderPath = realPath;
    }

    static void ShowDownloadQuestion(DownloadScreens screens)
    {
        GameData.Get<RuntimeDownloadFilesScriptable>().Data.totalDownloadSize = ExampleDownloadBytes;
        screens.permissionPopup.EnablePopup(true);
    }

    static void ShowDownloadProgress(DownloadScreens screens)
    {
        foreach (var view in (DownloadFilesView[])[screens.allFilesProgressView, screens.essentialFilesProgressView])
        {
            view.StartDownload();
            view.UpdatDownloadStatus(new(ExampleDownloadBytes, 31_000_000, IsDone: false));
        }
    }

    /// <summary>Registers a scene in which a loading screen covers an example of the city.</summary>
    static void RegisterLoadingOverlay(World world, LoadingScreenType type)
    {
        var sceneName = "loading-" + type.ToString().ToLowerInvariant().Replace('_', '-');
        var isTownPicture = type == LoadingScreenType.FULL_SCREEN;
        world.Scenes.Register(sceneName, _ =>
        {
            CityModelBuilder.BuildExampleCityWithCamera();
            ShowScreen(_ => HelperCore.StartLoading(type), hasTownPicture: isTownPicture);
        });
    }

    /// <param name="skin">The skin of the city's buildings, or an empty string for their normal look.</param>
    static void RegisterTownView(World world, string name, Vector3 cameraPosition, Vector3 direction, string skin) => world.Scenes.Register(name, scene =>
    {
        CityModelBuilder.BuildExampleCityWithCamera();
        var cameraObject = new SceneObject("postcard camera") { Position = cameraPosition, Rotation = Maths.DirectionToRotation(direction) };
        cameraObject.Add<VirtualCamera>(static camera =>
        {
            camera.Priority = 1;
            camera.VerticalFieldOfViewDegrees = 46;
        });

        if (skin.Length > 0)
            ApplySkin(scene, skin);
    });

    static void ApplySkin(Scene scene, string skin)
    {
        var town = scene.Roots.First(static root => root.Name == "town");
        foreach (var model in town.GetAllInBranch<ModelView>(withInactive: true))
        {
            // a model can have several skins, separated by commas
            model.SkinName = model.SkinName.Length == 0 ? skin : $"{model.SkinName},{skin}";
        }

        CitySkinEffects.Create(skin, town);
    }

    static void RegisterLoadingView(World world, string name, string textKey) => world.Scenes.Register(name, _ =>
    {
        var view = LoadingView.Build(parent: null);
        ShowScreen(_ =>
        {
            view.loadingBar.SetTargetFillValue(0.67f);
            view.loadingBar.SetText("67%");
            view.groupNameText.Content = StringTables.Get(TextTables.StartUp, textKey);
        });
    });

    /// <summary>Creates all start screens. When the scene starts, shows one of them with the given action.</summary>
    /// <param name="hasTownPicture">True if the loading screen with the picture of the town stays behind the shown screen.</param>
    static void ShowScreen(Action<StartUpScreens> show, bool hasTownPicture = true)
    {
        var screens = StartUpScreens.CreateScreens(parent: null);
        new SceneObject("first look").Add<ActionWhenObjectStarts>(starter => starter.startAction = () =>
        {
            ShowLoadingText(screens.loadingScreen);
            if (hasTownPicture)
                HelperCore.StartLoading(LoadingScreenType.FULL_SCREEN);
            else
                HideTownPicture(screens.loadingScreen);
            show(screens);
        });
    }

    /// <summary>Shows the text of the loading screen, which usually waits for an event during the game's start.</summary>
    static void ShowLoadingText(UILoadingScreen loadingScreen) => loadingScreen.EnableLoadingLocalization(new OnBackendSegmentationComplete());

    static void HideTownPicture(UILoadingScreen loadingScreen) =>
        loadingScreen.dictionaryLoadingScreen[LoadingScreenType.FULL_SCREEN].baseTransition.SetState(doEnable: false);

    sealed class ActionWhenObjectStarts : Component
    {
        public Action startAction = null!;

        protected override void OnStarted() => startAction();
    }
}
