using Vantor.App;
using Vantor.DialogSystem;
using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial;

/// <summary>Test tutorials that use every kind of step and effect once. Players never see them, because the game's settings files don't enable them.</summary>
public sealed class SampleTutorialPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("guide", StartCityTutorial),
        new("guide in an auction", StartAuctionTutorial),
    ];

    static async Task StartCityTutorial()
    {
        StartTutorialStage(CreateCityTutorialStage());
        await Wait.Seconds(1.5f);
    }

    static async Task StartAuctionTutorial()
    {
        await AuctionTutorialScript.EnterAuction("coast_1");
        await HelperCore.WaitUntil(static () => GameData.Pages.currentPage == AuctionPageNames.Inspect);
        StartTutorialStage(CreateAuctionTutorialStage());
    }

    /// <summary>Plays a test tutorial. While it runs, a sign shows its name.</summary>
    public static void StartTutorialStage(TutorialStage stage)
    {
        // without this entry in the settings, the tutorial would receive no events
        var stageType = stage.tutorialId.tutorialStageType;
        GameData.TutorialSettings.tutorials.Add(new() { id = stageType, version = stage.version, enabled = true });

        var canvas = Canvas.Create("trial", PersistentSystems.GuidanceSortOrder).Object;
        AddNameSign(canvas, stage);
        AddStarsForFollowEffects(canvas, stage);
        GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!.PlayStageForTesting(stage);

        // events give the steps their targets, and the tutorial receives them only after its start
        SendTargetsToSteps(objectWithAction: canvas, stageType);
    }

    /// <summary>Adds a sign with the name of the tutorial, which is visible while the tutorial runs.</summary>
    static void AddNameSign(SceneObject canvas, TutorialStage stage)
    {
        var stageType = stage.tutorialId.tutorialStageType;
        var sign = AddSign(canvas, $"{stageType} {stage.version}");
        canvas.Add<TutorialObject>(created =>
        {
            created.versions = [new() { tutorialStageType = stageType, versionType = stage.version }];
            created.OnEnterTutorial.Add(() => sign.SetActive(true));
            created.OnExitTutorial.Add(canvas.Destroy);
        });

        // the tutorial has a step that calls this action: it enlarges the sign
        canvas.Add<TutorialActionBehaviour>(created => created.tutorialAction.OnActiveAction.Add(() => sign.LocalScale = new(1.2f)));
    }

    /// <summary>Gives two steps of the tutorial the objects that they need: one with an action, and the truck that brings items home.</summary>
    static void SendTargetsToSteps(SceneObject objectWithAction, TutorialStageType stageType)
    {
        SendTargetToStep<TutorialActionState>(objectWithAction, stageType);

        var trucks = World.Current.Scenes.FindAll<AnimatedTruckView>();
        var homecomingTruck = trucks.Find(static truck => truck.playerCarPosition == PlayerCarPosition.AFTER_AUCTION);
        if (homecomingTruck is not null)
            SendTargetToStep<TruckTargetState>(homecomingTruck.Object, stageType);
    }

    /// <summary>Gives a target to the tutorial's step of this class. A step without a name of its own has the name of its class.</summary>
    static void SendTargetToStep<TStep>(SceneObject target, TutorialStageType stageType) where TStep : TutorialStateBase =>
        Send(new TriggerTargetReferencesTutorial(target, stageType, typeof(TStep).Name));

    static SceneObject AddSign(SceneObject canvas, string text)
    {
        var sign = canvas.AddChild("sign").PinAt(Anchor.Top, size: new(240, 30), offset: new(0, -88));
        sign.AddBackground(Theme.Pill);
        sign.AddText(text, Theme.TextOnGlass with { FontSize = 14 }).FillParent();
        sign.SetActive(false);
        return sign;
    }

    /// <summary>Gives a star to each effect that moves an object along with its target.</summary>
    static void AddStarsForFollowEffects(SceneObject canvas, TutorialStage stage)
    {
        var effects = stage.tutorialStates.OfType<ObjectEffectTutorialState>()
            .SelectMany(static step => step.targetObjectsSettings.targetSettingsData)
            .SelectMany(static target => target.effectSettings);
        foreach (var effect in effects.OfType<FollowEffectSettings>())
            effect.followObject = canvas.AddIcon("star", 28).Rect;
    }

    static LocalizedText SampleText => new(TextTables.Auction, "inspect_hint");

    static LocalTarget CreateButtonTarget(string name) => new() { target = World.Current.Scenes.FindObject(name) };

    /// <summary>Points at the settings button, or at another button if the page has none.</summary>
    static LocalTarget CreateSettingsButtonTarget()
    {
        var settingsButton = CreateButtonTarget("settings");
        return settingsButton.target is not null ? settingsButton : CreateButtonTarget("to the auctions");
    }

    /// <summary>A tutorial in the player's city. It waits for taps on the objects at which it points.</summary>
    public static TutorialStage CreateCityTutorialStage() => new(TutorialStageType.PlayerHouse02)
    {
        version = TutorialVersionType.V8,
        tutorialStates =
        [
            CreateTapStep(),
            CreateDragStep(),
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
            new TruckTargetState { enterStateEvent = new CallbackList().Add(LoadPlayersTruck) },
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
            CreateWaitStep(),
            new CompleteTutorialState { overrideTutorialCompleted = true },
        ],
    };

    /// <summary>A step that waits until the player taps a button, which several effects point out.</summary>
    static ObjectEffectTutorialState CreateTapStep() => new()
    {
        tutorialName = "Tap",
        targetObjectsSettings = CreateTargets(new TargetObjectSettingsData
        {
            target = CreateButtonTarget("to the auctions"),
            disableComponents = true,
            hasTrigger = true,
            triggersSettings = [new AnyClickTriggerSettings()],
            effectSettings =
            [
                new FocusEffectSettings { size = new(1.6f, 2.2f) },
                new HandEffectSettings { setScaleAnimation = true },
                new ActionBalloonEffectSettings { dialogueText = SampleText },
            ],
        }),
    };

    /// <summary>A step in which a hand drags from a building to a button.</summary>
    static ObjectEffectTutorialState CreateDragStep()
    {
        // the building is the first target of this step, the button the second
        const int buttonTargetIndex = 1;
        var building = new TargetObjectSettingsData
        {
            target = new BuildingTarget
            {
                buildingType = BuildingType.DEPOSIT,
                onlyClickOnThisBuilding = false,
                zoom = CityCameraEventFactory.CloseZoomDistance,
            },
            hasTrigger = true,
            triggersSettings = [new AnyClickTriggerSettings()],
            effectSettings = [new HandEffectSettings { handEffectType = HandEffectType.DRAG, indexTargetObject = buttonTargetIndex }],
        };
        var button = new TargetObjectSettingsData
        {
            target = CreateSettingsButtonTarget(),
            effectSettings =
            [
                new HighlightEffectSettings(),
                new FollowEffectSettings { transformEffect = new() { anchor = Vector2.One } },
                new ArrowEffectSettings
                {
                    directionAnimationActive = true,
                    alphaAnimationActive = true,
                    transformEffect = new() { anchor = new(0, 0.5f), pivot = new(1, 0.5f) },
                },
            ],
        };
        return new() { tutorialName = "Drag", targetObjectsSettings = CreateTargets(building, button) };
    }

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

    static void LoadPlayersTruck() => Send(new TriggerLoadObjCity(HelperCity.GetPlayerCarAnimationPosition(PlayerCarPosition.AFTER_AUCTION)));

    /// <summary>
    /// A step that checks conditions of each type. None of them can end the step, because they are combined with a popup that doesn't exist. The step ends by
    /// the last condition, which is always met in the city.
    /// </summary>
    static WaitRequerimentsState CreateWaitStep()
    {
        var impossibleConditions = CreateAllConditions().ConvertAll(static condition =>
            CombineConditions(condition, new WaitRequirementPopup { popupName = "nowhere" }));
        var metCondition = CombineConditions(new WaitRequirementPage { currentPageState = CityPages.Main });
        return new() { waitRequirementsSettingsList = [.. impossibleConditions, metCondition] };
    }

    /// <summary>Creates one tutorial condition of each type.</summary>
    static List<WaitRequirementsBase> CreateAllConditions()
    {
        List<WaitRequirementsBase> conditions = [.. ImplementationFinder.CreateAll<WaitRequirementsBase>()];
        // this type needs the name of an event that exists
        foreach (var eventCondition in conditions.OfType<WaitRequirementGameEvent>())
            eventCondition.gameEventName = typeof(OnTutorialChange).FullName!;
        return conditions;
    }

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
