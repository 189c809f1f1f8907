using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>Registers a separate scene for each screen that can appear while the game starts, so that it can be opened for tests and screenshots.</summary>
public sealed class StartScreenTestScenesFeature : IFeature
{
    const string ExampleError = "Reading the answer took longer than 15 s (player/game-state)", ExampleFolder = "/home/ada/.local/share/Vantor";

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
        foreach (var (name, command) in eventsByScene)
            world.Scenes.Register(name, _ => ShowScreen(screens => Send(command)));
        world.Scenes.Register("quit", _ => ShowScreen(static screens => screens.quitGamePopup.thisPopup.DoPageOpen()));
        world.Scenes.Register("warm-up", _ => ShowScreen(static _ => Kicmp.RequestLaunchWarmupConsentInformation(static () => { })));
        foreach (var (name, show) in (ReadOnlySpan<(string, Action)>)[("terms", GameLinks.ShowTerms),
            ("privacy-policy", GameLinks.ShowPrivacy), ("support", UserSupport.ShowHelp)])
            world.Scenes.Register(name, _ => ShowScreen(_ =>
            {
                // replaces the path of the real data folder while the message is created, so that a screenshot shows an example path
                var realPath = DataFolder.FolderPath;
                DataFolder.FolderPath = ExampleFolder;
                show();
                DataFolder.FolderPath = realPath;
            }));
        world.Scenes.Register("download", _ => ShowScreen(static screens =>
        {
            GameData.Get<RuntimeDownloadFilesScriptable>().Data.totalDownloadSize = 85_000_000;
            screens.downloadScreens.permissionPopup.EnablePopup(true);
        }));
        world.Scenes.Register("downloading", _ => ShowScreen(static screens =>
        {
            foreach (var view in (DownloadFilesView[])[screens.downloadScreens.allFilesProgressView, screens.downloadScreens.essentialFilesProgressView])
            {
                view.StartDownload();
                view.UpdatDownloadStatus(new(85_000_000, 31_000_000, IsDone: false));
            }
        }));
        RegisterLoadingView(world, "loading", "start_city");
        RegisterLoadingView(world, "loading-takes-long", "start_waiting");
        foreach (var type in Enum.GetValues<LoadingScreenType>())
            if (type != LoadingScreenType.NONE)
                world.Scenes.Register("loading-" + type.ToString().ToLowerInvariant().Replace('_', '-'), _ =>
                {
                    CityModelBuilder.BuildExampleCityWithCamera();
                    ShowScreen(_ => HelperCore.StartLoading(type), type);
                });

        // content/art/town.jpg and evening.jpg are screenshots of these scenes. Take new ones with --quality high --size 2304x1296 --after 4
        RegisterTownView(world, "postcard", new(-46, 36, 84), new(50, -27, -80), "");
        RegisterTownView(world, "postcard in the evening", new(-26, 13, 42), new(34, -8, -50), "skin_lantern_town");
    }

    static void RegisterTownView(World world, string name, Vector3 cameraPosition, Vector3 direction, string skin) => world.Scenes.Register(name, scene =>
    {
        CityModelBuilder.BuildExampleCityWithCamera();
        new SceneObject("postcard camera") { Position = cameraPosition, Rotation = Maths.DirectionToRotation(direction) }.Add<VirtualCamera>(static camera =>
        {
            camera.Priority = 1;
            camera.VerticalFieldOfViewDegrees = 46;
        });
        if (skin.Length == 0)
            return;

        var town = scene.Roots.First(static root => root.Name == "town");
        town.GetAllInBranch<ModelView>(withInactive: true).ForEach(part => part.SkinName = $"{part.SkinName},{skin}".TrimStart(','));
        CitySkinEffects.Create(skin, town);
    });

    static void RegisterLoadingView(World world, string name, string textKey) => world.Scenes.Register(name, _ =>
    {
        var view = LoadingView.Build(null);
        ShowScreen(_ =>
        {
            view.loadingBar.SetTargetFillValue(0.67f);
            view.loadingBar.SetText("67%");
            view.groupNameText.Content = StringTables.Get(TextTables.StartUp, textKey);
        });
    });

    static void ShowScreen(Action<StartUpScreens> show, LoadingScreenType background = LoadingScreenType.FULL_SCREEN)
    {
        var screens = StartUpScreens.CreateScreens(null);
        new SceneObject("first look").Add<ActionWhenObjectStarts>(starter => starter.startAction = () =>
        {
            screens.loadingScreen.EnableLoadingLocalization(new OnBackendSegmentationComplete());
            if (background == LoadingScreenType.FULL_SCREEN)
                HelperCore.StartLoading(background);
            else
                screens.loadingScreen.dictionaryLoadingScreen[LoadingScreenType.FULL_SCREEN].baseTransition.SetState(false);
            show(screens);
        });
    }

    sealed class ActionWhenObjectStarts : Component
    {
        public Action startAction = null!;

        protected override void OnStarted() => startAction();
    }
}
