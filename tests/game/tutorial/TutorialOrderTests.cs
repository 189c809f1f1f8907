namespace Tests.Game.Tutorial;

/// <summary>Tests the order in which tutorials start, and steps whose events come too early or too late.</summary>
public sealed class TutorialOrderTests : WorldTest
{
    /// <summary>The tutorials in which the player has done what they ask for.</summary>
    readonly HashSet<TutorialStageType> completedActions = [];
    readonly List<TutorialStageType> startedTutorials = [];

    /// <summary>The only tutorial that the settings disable.</summary>
    const TutorialStageType DisabledTutorial = TutorialStageType.Ranking;

    static PlayerTutorialData TutorialRecord => GameData.Player.playerTutorials;

    /// <summary>Creates a tutorial with these steps, and a last step that ends when <see cref="CompleteAction"/> is called for the tutorial.</summary>
    TutorialStage CreateTutorial(TutorialStageType type, TutorialVersionType version = TutorialVersionType.V1, params TutorialStateBase[] steps)
    {
        var lastStep = new WaitUntilDoneState { isDone = () => completedActions.Contains(type) };
        return new(type) { version = version, tutorialStates = [.. steps, lastStep] };
    }

    /// <summary>Creates the game's tutorial controller with these tutorials, and loads a scene, after which the first of them starts.</summary>
    /// <param name="order">The groups of tutorials in the settings. A group begins when the one before it is completed.</param>
    void StartTutorials(TutorialStageType[][] order, params TutorialStage[] tutorials)
    {
        GameData.Get<SettingsTutorialsConfigScriptable>().Data = new()
        {
            tutorialsOrder = [.. order.Select(static group => new TutorialGroupOrder { tutorialOrderList = [.. group] })],
            tutorials = [.. tutorials.Select(static tutorial => CreateEntry(tutorial.tutorialId.tutorialStageType))],
        };

        // records which tutorials start
        EventManager.Instance.AddListener<OnTutorialChange>(change => startedTutorials.Add(change.tutorialId.tutorialStageType));

        new SceneObject("guide").Add<TutorialController>(controller => controller.tutorialList = [.. tutorials]);
        EventManager.Instance.DispatchEvent(new OnSceneLoaded("town", isFirstLoad: true));
        StepWorld(2);

        static TutorialEntryConfig CreateEntry(TutorialStageType type) => new() { id = type, enabled = type != DisabledTutorial };
    }

    /// <summary>Does what the last step of this tutorial waits for.</summary>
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

        // the settings contain one tutorial twice, which must start only once, and a disabled one, which must not start
        TutorialStageType[][] order =
        [
            [TutorialStageType.FirstAuction, DisabledTutorial],
            [TutorialStageType.Pawnshop, TutorialStageType.FirstAuction, TutorialStageType.Map],
            [TutorialStageType.Building],
        ];

        // the tutorials themselves have another order, which must not matter; one of them exists in two versions
        StartTutorials(order,
            CreateTutorial(TutorialStageType.Building),
            map,
            CreateTutorial(TutorialStageType.Pawnshop, TutorialVersionType.V2),
            CreateTutorial(TutorialStageType.Pawnshop),
            CreateTutorial(DisabledTutorial),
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
        var stepWithUnknownEvent = new WaitUntilDoneState
        {
            tutorialName = "unknown event",
            triggerNextStateType = TriggerNextStateType.GameEvent,
            typeGameEventName = "Vantor/Events/Nothing",
        };
        var first = new WaitUntilDoneState { tutorialName = "first" };
        var second = new WaitUntilDoneState { tutorialName = "second" };
        var tutorial = CreateTutorial(TutorialStageType.Map, steps: [stepWithUnknownEvent, first, second]);
        TutorialStageType[][] order = [[TutorialStageType.Map]];
        StartTutorials(order, tutorial);

        // the tutorial must leave out the step that waits for an unknown event, because this step would never end
        Assert.Equal("first", tutorial.currentSate);

        // a click must not end this step, because it doesn't wait for one
        first.End(TriggerNextStateType.Click);
        Assert.Equal("first", tutorial.currentSate);

        // ends the step twice, after which the tutorial must be at the second step
        first.End(TriggerNextStateType.Automatic);
        first.End(TriggerNextStateType.Automatic);
        Assert.Equal("second", tutorial.currentSate);
    }

    [Fact]
    public void Tutorial_step_receives_a_target_registered_before_the_controller_exists()
    {
        // registers an object as the target of the step "Sign" in two tutorials
        var target = new SceneObject("sign");
        TutorialReferencesController.AddTo(target, TutorialStageType.Map, "Sign");
        TutorialReferencesController.AddTo(target, TutorialStageType.Haul, "Sign");

        // creates the controller; the tutorial of the map has to wait for the first auction, and that of the haul is already completed
        var stepOfMap = CreateStepThatWaitsForTarget();
        var stepOfHaul = CreateStepThatWaitsForTarget();
        TutorialStageType[][] order = [[TutorialStageType.FirstAuction, TutorialStageType.Map, TutorialStageType.Haul]];
        TutorialRecord.SetTutorialStageHasComplete(TutorialStageType.Haul);
        StartTutorials(order,
            CreateTutorial(TutorialStageType.FirstAuction),
            CreateTutorial(TutorialStageType.Map, steps: [stepOfMap]),
            CreateTutorial(TutorialStageType.Haul, steps: [stepOfHaul]));

        // the tutorial of the map must have received the target, although it hasn't begun yet
        Assert.Equal([target], stepOfMap.GetTarget());

        // a completed tutorial needs no target
        Assert.Null(stepOfHaul.GetTarget());

        static GameObjectState CreateStepThatWaitsForTarget() =>
            new() { tutorialName = "Sign", typeGetReference = GameObjectState.TypeGetReference.WaitReference };
    }
}
