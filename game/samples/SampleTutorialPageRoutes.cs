using Vantor.App;
using Vantor.DialogSystem;
using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial;

/// <summary>Test tutorials that use every kind of step and effect once. Players never see them, because the game's settings files don't enable them.</summary>
public sealed class SampleTutorialPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("guide", static async () =>
        {
            StartTutorialStage(CreateCityTutorialStage());
            await Wait.Seconds(1.5f);
        }),
        new("guide in an auction", static async () =>
        {
            await AuctionTutorialScript.EnterAuction("coast_1");
            await HelperCore.WaitUntil(static () => GameData.Pages.currentPage == AuctionPageNames.Inspect);
            StartTutorialStage(CreateAuctionTutorialStage());
        }),
    ];

    public static void StartTutorialStage(TutorialStage stage)
    {
        var settings = GameData.TutorialSettings;
        settings.tutorials.Add(new() { id = stage.tutorialId.tutorialStageType, version = stage.version, enabled = true });
        var canvas = Canvas.Create("trial", PersistentSystems.GuidanceSortOrder).Object;
        var signText = canvas.AddChild("sign").PinAt(Anchor.Top, size: new(240, 30), offset: new(0, -88));
        signText.AddBackground(Theme.Pill);
        signText.AddText($"{stage.tutorialId.tutorialStageType} {stage.version}", Theme.TextOnGlass with { FontSize = 14 }).FillParent();
        signText.SetActive(false);
        canvas.Add<TutorialObject>(created =>
        {
            created.versions = [new() { tutorialStageType = stage.tutorialId.tutorialStageType, versionType = stage.version }];
            created.OnEnterTutorial.Add(() => signText.SetActive(true));
            created.OnExitTutorial.Add(canvas.Destroy);
        });
        foreach (var step in stage.tutorialStates.OfType<ObjectEffectTutorialState>())
            foreach (var follower in step.targetObjectsSettings.targetSettingsData
                .SelectMany(static target => target.effectSettings).OfType<FollowEffectSettings>())
                follower.followObject = canvas.AddIcon("star", 28).Rect;
        canvas.Add<TutorialActionBehaviour>(created => created.tutorialAction.OnActiveAction.Add(() => signText.LocalScale = new(1.2f)));
        GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!.PlayStageForTesting(stage);
        PassTarget(canvas, nameof(TutorialActionState));
        if (World.Current.Scenes.FindAll<AnimatedTruckView>().Find(static car => car.playerCarPosition == PlayerCarPosition.AFTER_AUCTION) is { } car)
            PassTarget(car.Object, nameof(TruckTargetState));

        void PassTarget(SceneObject target, string step) => Send(new TriggerTargetReferencesTutorial(target, stage.tutorialId.tutorialStageType, step));
    }

    static LocalizedText SampleText => new(TextTables.Auction, "inspect_hint");

    static LocalTarget CreateButtonTarget(string name) => new() { target = World.Current.Scenes.FindObject(name) };

    /// <summary>A tutorial in the player's city. It waits for taps on the objects at which it points.</summary>
    public static TutorialStage CreateCityTutorialStage() => new(TutorialStageType.PlayerHouse02)
    {
        version = TutorialVersionType.V8,
        tutorialStates =
        [
            new ObjectEffectTutorialState
            {
                tutorialName = "Tap",
                targetObjectsSettings = CreateTargets(new TargetObjectSettingsData
                {
                    target = CreateButtonTarget("to the auctions"),
                    disableComponents = true,
                    hasTrigger = true,
                    triggersSettings = [new AnyClickTriggerSettings()],
                    effectSettings = [new FocusEffectSettings { size = new(1.6f, 2.2f) }, new HandEffectSettings { setScaleAnimation = true },
                        new ActionBalloonEffectSettings { dialogueText = SampleText }],
                }),
            },
            new ObjectEffectTutorialState
            {
                tutorialName = "Drag",
                targetObjectsSettings = CreateTargets(
                    new()
                    {
                        target = new BuildingTarget
                        {
                            buildingType = BuildingType.DEPOSIT,
                            onlyClickOnThisBuilding = false,
                            zoom = CityCameraEventFactory.CloseZoomDistance,
                        },
                        hasTrigger = true,
                        triggersSettings = [new AnyClickTriggerSettings()],
                        effectSettings = [new HandEffectSettings { handEffectType = HandEffectType.DRAG, indexTargetObject = 1 }],
                    },
                    new()
                    {
                        target = CreateButtonTarget("settings") is { target: not null } options ? options : CreateButtonTarget("to the auctions"),
                        effectSettings =
                        [
                            new HighlightEffectSettings(),
                            new FollowEffectSettings { transformEffect = new() { anchor = Vector2.One } },
                            new ArrowEffectSettings { directionAnimationActive = true, alphaAnimationActive = true, transformEffect = new()
                            {
                                anchor = new(0, 0.5f),
                                pivot = new(1, 0.5f),
                            } },
                        ],
                    }),
            },
            new ObjectEffectTutorialState
            {
                tutorialName = "Everywhere",
                isSkippedWithoutTarget = true,
                targetObjectsSettings = CreateTargets([.. AllTargets]),
            },
            new DialogueTutorialState { dialogueSettings = CreateDialog() },
            new GroupTutorialState
            {
                tutorialStageTarget = new(TutorialStageType.None)
                {
                    tutorialStates = [new NoneTutorialState(), new DelayTimeTutorialState { delayTime = 0.2f },
                        new DelayTimeTutorialState { tutorialName = "Frames", delayFrame = true, frameCount = 3 }],
                },
            },
            new InputTutorialState { setLockAllInputs = true, lockAllInputs = true, setLockCameraInputs = true, lockCameraInputs = true },
            new WaitSceneLoadState { nameScene = GameSceneNames.City },
            new WaitLoadCityTutorialState(),
            new WaitCityBuildingFeedbackTutorialState(),
            new DownloadAddressablesTutorialState(),
            new InputTutorialState { tutorialName = "Unlock", setLockAllInputs = true, lockAllInputs = false },
            new TargetCameraEventState
            {
                targetCamera = new TargetCameraEventState.EmptyLotTarget(),
                waitTarget = true,
                zoomIn = CityCameraEventFactory.CloseZoomDistance,
            },
            new CameraZoomTutorialState { returnOriginalZoom = true },
            new SecondaryCameraTutorialState { transitionTime = 0.2f },
            new SecondaryCameraTutorialState { tutorialName = "Back", actionType = SecondaryCameraTutorialState.ActionType.SET_DEFAULT_CAMERA },
            new ChangeCameraTutorialState { cameraType = MyCameraType.CITY, loadingScreenTransition = LoadingScreenType.NONE },
            new OnlyOpenBuildingTutorialState { buildingType = BuildingType.DEPOSIT },
            new DragCityBuildingButtonState(),
            new ResetCityBuildingState(),
            new TruckTargetState { enterStateEvent = new CallbackList()
                .Add(static () => Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)))) },
            new TutorialActionState(),
            new TutorialFreeCostButton
            {
                waitForButton = false,
                endpointType = EndpointType.PostPurchaseBuilding,
                tutorialFreeChargeType = TutorialFreeChargeType.BuildingFree,
            },
            new GameplayMapControllerTutorialState(),
            new NetworthTutorialState(),
            new GameReviewTutorialState(),
            new PopupEventState { targetPopup = PopupSettings.PageName },
            new DelayTimeTutorialState { tutorialName = "Look", delayTime = 0.5f },
            new PopupEventState { tutorialName = "Close", popupEventType = PopupEventState.PopupEventType.Close, closeAllPopups = true },
            new QueuedPageEventState { targetPage = PopupSettings.PageName, cancel = true },
            new PageEventState { targetPage = CityPages.Main },
            new GameObjectState { gameObjectsName = ["to the auctions"], gameObjectAction = new ActiveGameObjectAction { isActive = true } },
            new CollectionsControllerTutorialState { setTab = true, collectionType = CollectionType.NORMAL },
            new WaitRequerimentsState { waitRequirementsSettingsList = [.. AllConditions.Select(static one => CombineConditions(one,
                new WaitRequirementPopup { popupName = "nowhere" })), CombineConditions(new WaitRequirementPage { currentPageState = CityPages.Main })] },
            new CompleteTutorialState { overrideTutorialCompleted = true },
        ],
    };

    /// <summary>A tutorial during the inspection of an auction's items.</summary>
    public static TutorialStage CreateAuctionTutorialStage() => new(TutorialStageType.PlayerHouse01)
    {
        version = TutorialVersionType.V8,
        tutorialStates =
        [
            new AuctionControllerState
            {
                setAuctionPause = true,
                pauseBidBot = true,
                setInspectPause = true,
                pauseInspect = true,
                setForceBidAuction = true,
                setInpectAnimation = true,
                skipInspectInitialAnimation = true,
            },
            new HaulControllerState { itemTargetType = ItemTargetType.ANY_ITEM },
            new PowerUpFlowTutorialState
            {
                targetObjectsSettings = CreateTargets(new TargetObjectSettingsData
                {
                    target = new AuctionTarget { itemTargetType = ItemTargetType.ANY_ITEM },
                    hasTrigger = true,
                    triggersSettings = [new TimeTriggerSettings { time = 8 }],
                    effectSettings = [new HandEffectSettings(), new ActionBalloonEffectSettings { dialogueText = SampleText }],
                }),
            },
        ],
    };

    /// <summary>
    /// One object of each type at which tutorials can point, such as a button or a building. The tutorial skips objects that don't exist in the current scene.
    /// </summary>
    static IEnumerable<TargetObjectSettingsData> AllTargets =>
        ImplementationFinder.CreateAll<TargetObject>().Select(static targetObject => new TargetObjectSettingsData
        {
            target = targetObject,
            setLoadingReference = false,
            hasTrigger = true,
            triggersSettings = [new TimeTriggerSettings { time = 1 }],
            effectSettings = [new HandEffectSettings()],
        });

    /// <summary>One tutorial condition of each type.</summary>
    static IEnumerable<WaitRequirementsBase> AllConditions => ImplementationFinder.CreateAll<WaitRequirementsBase>().Select(static condition =>
    {
        (condition as WaitRequirementGameEvent)?.gameEventName = typeof(OnTutorialChange).FullName!;
        return condition;
    });

    static WaitRequerimentsState.WaitRequirementsSettings CombineConditions(params List<WaitRequirementsBase> conditions) =>
        new() { waitRequirements = new() { waitRequirements = conditions } };

    static TargetObjectsSettings CreateTargets(params TargetObjectSettingsData[] targets) => new() { targetSettingsData = targets };

    static DialogSystem.DialogSettings CreateDialog() => new()
    {
        dialogList =
        [
            new()
            {
                dialogCharacters = [new() { characterType = CharacterType.JARROD },
                    new() { characterType = CharacterType.BOB, characterPositionType = CharacterPositionType.DOWN_RIGHT }],
                balloonSettings = [new() { targetCharacter = CharacterType.JARROD, dialogues = [new() { dialogueText = SampleText }] }],
            },
        ],
    };
}
