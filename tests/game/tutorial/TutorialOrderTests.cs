namespace Tests.Game.Tutorial;

/// <summary>Tests the order in which tutorials start, and steps whose events come too early or too late.</summary>
public sealed class TutorialOrderTests : WorldTest
{
    /// <summary>The tutorials in which the player has done what they ask for.</summary>
    readonly HashSet<TutorialStageType> completedActions = [];
    readonly List<TutorialStageType> startedTutorials = [];

    static PlayerTutorialData TutorialRecord => GameData.Player.playerTutorials;

    /// <summary>Creates a tutorial that ends when <see cref="CompleteAction"/> is called for it.</summary>
    TutorialStage CreateTutorial(TutorialStageType type, TutorialVersionType version = TutorialVersionType.V1, params TutorialStateBase[] steps) => new(type)
    {
        version = version,
        tutorialStates = [.. steps, new WaitUntilDoneState { isDone = () => completedActions.Contains(type) }],
    };

    /// <summary>Loads a scene, in which these tutorials can start. The settings disable the tutorial <see cref="TutorialStageType.Ranking"/>.</summary>
    /// <param name="order">The groups of tutorials in the settings. A group begins when the one before it is completed.</param>
    void StartTutorials(TutorialStageType[][] order, params TutorialStage[] tutorials)
    {
        GameData.Get<SettingsTutorialsConfigScriptable>().Data = new()
        {
            tutorialsOrder = [.. order.Select(static group => new TutorialGroupOrder { tutorialOrderList = [.. group] })],
            tutorials = [.. tutorials.Select(static tutorial => new TutorialEntryConfig
            {
                id = tutorial.tutorialId.tutorialStageType,
                enabled = tutorial.tutorialId.tutorialStageType != TutorialStageType.Ranking,
            })],
        };
        EventManager.Instance.AddListener<OnTutorialChange>(change => startedTutorials.Add(change.tutorialId.tutorialStageType));
        new SceneObject("guide").Add<TutorialController>(controller => controller.tutorialList = [.. tutorials]);
        EventManager.Instance.DispatchEvent(new OnSceneLoaded("town", isFirstLoad: true));
        StepWorld(2);
    }

    void CompleteAction(TutorialStageType tutorial)
    {
        completedActions.Add(tutorial);
        StepWorld(2);
    }

    [Fact]
    public void Tutorials_start_in_the_configured_order_and_wait_for_their_requirements()
    {
        // the tutorial of the map requires that the tutorial of the haul is completed
        var map = CreateTutorial(TutorialStageType.Map);
        map.waitRequirements.waitRequirements = [new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.Haul] }];

        // the settings list one tutorial twice, and a disabled one, which must not start
        TutorialStageType[][] order =
        [
            [TutorialStageType.FirstAuction, TutorialStageType.Ranking],
            [TutorialStageType.Pawnshop, TutorialStageType.FirstAuction, TutorialStageType.Map],
            [TutorialStageType.Building],
        ];

        // the tutorials themselves have another order, which must not matter; one of them exists in two versions
        StartTutorials(order,
            CreateTutorial(TutorialStageType.Building),
            map,
            CreateTutorial(TutorialStageType.Pawnshop, TutorialVersionType.V2),
            CreateTutorial(TutorialStageType.Pawnshop),
            CreateTutorial(TutorialStageType.Ranking),
            CreateTutorial(TutorialStageType.FirstAuction));
        Assert.Equal(TutorialStageType.FirstAuction, TutorialRecord.currentTutorial);
        CompleteAction(TutorialStageType.FirstAuction);
        CompleteAction(TutorialStageType.Pawnshop);

        // the tutorial of the map must wait until the one that it requires is completed
        Assert.Equal(TutorialStageType.None, TutorialRecord.currentTutorial);
        TutorialRecord.SetTutorialStageHasComplete(TutorialStageType.Haul);
        StepWorld();
        CompleteAction(TutorialStageType.Map);
        CompleteAction(TutorialStageType.Building);

        // "None" stands for the wait before the tutorial of the map, and for the end of all tutorials
        Assert.Equal([TutorialStageType.FirstAuction, TutorialStageType.Pawnshop, TutorialStageType.None,
            TutorialStageType.Map, TutorialStageType.Building, TutorialStageType.None], startedTutorials);
    }

    [Fact]
    public void Ending_a_tutorial_step_twice_does_not_end_the_next_step()
    {
        var first = new WaitUntilDoneState { tutorialName = "first" };
        var second = new WaitUntilDoneState { tutorialName = "second" };
        var stepWithUnknownEvent = new WaitUntilDoneState
        {
            tutorialName = "unknown event",
            triggerNextStateType = TriggerNextStateType.GameEvent,
            typeGameEventName = "Vantor/Events/Nothing",
        };
        var tutorial = CreateTutorial(TutorialStageType.Map, TutorialVersionType.V1, stepWithUnknownEvent, first, second);
        StartTutorials([[TutorialStageType.Map]], tutorial);

        // the step that waits for an unknown event must be left out
        Assert.Equal("first", tutorial.currentSate);

        // a click must not end the first step, because this step doesn't wait for one
        first.End(TriggerNextStateType.Click);
        Assert.Equal("first", tutorial.currentSate);

        // ends the first step twice; the tutorial must be at the second step afterwards
        first.End(TriggerNextStateType.Automatic);
        first.End(TriggerNextStateType.Automatic);
        Assert.Equal("second", tutorial.currentSate);
    }

    [Fact]
    public void Tutorial_step_receives_a_target_registered_before_the_controller_exists()
    {
        var stepOfMap = CreateStepThatWaitsForTarget();
        var stepOfHaul = CreateStepThatWaitsForTarget();

        // sends the target to both tutorials, before they exist
        var sign = new SceneObject("sign");
        TutorialReferencesController.AddTo(sign, TutorialStageType.Map, "Sign");
        TutorialReferencesController.AddTo(sign, TutorialStageType.Haul, "Sign");

        // starts the tutorials, of which that of the haul is already completed
        TutorialRecord.SetTutorialStageHasComplete(TutorialStageType.Haul);
        StartTutorials([[TutorialStageType.FirstAuction, TutorialStageType.Map, TutorialStageType.Haul]],
            CreateTutorial(TutorialStageType.FirstAuction),
            CreateTutorial(TutorialStageType.Map, TutorialVersionType.V1, stepOfMap),
            CreateTutorial(TutorialStageType.Haul, TutorialVersionType.V1, stepOfHaul));

        // the tutorial of the map must have received the target, although it hasn't begun yet
        Assert.Equal([sign], stepOfMap.GetTarget());

        // a completed tutorial needs no target
        Assert.Null(stepOfHaul.GetTarget());

        static GameObjectState CreateStepThatWaitsForTarget() =>
            new() { tutorialName = "Sign", typeGetReference = GameObjectState.TypeGetReference.WaitReference };
    }
}
