namespace Tests.Game.Tutorial;

/// <summary>Tests the order in which tutorials start, and steps whose events come too early or too late.</summary>
public sealed class TutorialOrderTests : WorldTest
{
    readonly HashSet<TutorialStageType> completedActions = [];
    readonly List<TutorialStageType> startedTutorials = [];

    static PlayerTutorialData TutorialRecord => GameData.Player.playerTutorials;

    TutorialStage CreateTutorial(TutorialStageType type, TutorialVersionType version = TutorialVersionType.V1, params TutorialStateBase[] steps) => new(type)
    {
        version = version,
        tutorialStates = [.. steps, new WaitDeedState { isDone = () => completedActions.Contains(type) }],
    };

    TutorialController StartTutorials(TutorialStageType[][] order, params TutorialStage[] tutorials)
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
        var guide = new SceneObject("guide").Add<TutorialController>(controller => controller.tutorialList = [.. tutorials]);
        EventManager.Instance.DispatchEvent(new OnSceneLoaded("town", isFirstLoad: true));
        StepWorld(2);
        return guide;
    }

    void CompleteAction(TutorialStageType tutorial)
    {
        completedActions.Add(tutorial);
        StepWorld(2);
    }

    [Fact]
    public void Tutorials_start_in_the_configured_order_and_wait_for_their_requirements()
    {
        var map = CreateTutorial(TutorialStageType.Map);
        map.waitRequirements.waitRequirements = [new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.Haul] }];

        // lists one tutorial twice, and adds a disabled one and one for another version of the game, which must not start
        StartTutorials([[TutorialStageType.FirstAuction, TutorialStageType.Ranking],
            [TutorialStageType.Pawnshop, TutorialStageType.FirstAuction, TutorialStageType.Map], [TutorialStageType.Building]],
            CreateTutorial(TutorialStageType.Building), map, CreateTutorial(TutorialStageType.Pawnshop, TutorialVersionType.V2),
            CreateTutorial(TutorialStageType.Pawnshop), CreateTutorial(TutorialStageType.Ranking), CreateTutorial(TutorialStageType.FirstAuction));
        Assert.Equal(TutorialStageType.FirstAuction, TutorialRecord.currentTutorial);
        CompleteAction(TutorialStageType.FirstAuction);
        CompleteAction(TutorialStageType.Pawnshop);
        Assert.Equal(TutorialStageType.None, TutorialRecord.currentTutorial);
        TutorialRecord.SetTutorialStageHasComplete(TutorialStageType.Haul);
        StepWorld();
        CompleteAction(TutorialStageType.Map);
        CompleteAction(TutorialStageType.Building);
        Assert.Equal([TutorialStageType.FirstAuction, TutorialStageType.Pawnshop, TutorialStageType.None,
            TutorialStageType.Map, TutorialStageType.Building, TutorialStageType.None], startedTutorials);
    }

    [Fact]
    public void Ending_a_tutorial_step_twice_does_not_end_the_next_step()
    {
        var first = new WaitDeedState { tutorialName = "first" };
        var second = new WaitDeedState { tutorialName = "second" };
        var lost = new WaitDeedState
        {
            tutorialName = "lost",
            triggerNextStateType = TriggerNextStateType.GameEvent,
            typeGameEventName = "Vantor/Events/Nothing",
        };
        var tutorial = CreateTutorial(TutorialStageType.Map, TutorialVersionType.V1, lost, first, second);
        StartTutorials([[TutorialStageType.Map]], tutorial);
        Assert.Equal("first", tutorial.currentSate);
        first.End(TriggerNextStateType.Click);
        Assert.Equal("first", tutorial.currentSate);
        first.End(TriggerNextStateType.Automatic);
        first.End(TriggerNextStateType.Automatic);
        Assert.Equal("second", tutorial.currentSate);
    }

    [Fact]
    public void Tutorial_step_receives_a_target_registered_before_the_controller_exists()
    {
        var steps = Array.ConvertAll<TutorialStageType, GameObjectState>([TutorialStageType.Map, TutorialStageType.Haul],
            static _ => new() { tutorialName = "Sign", typeGetReference = GameObjectState.TypeGetReference.WaitReference });
        var sign = new SceneObject("sign");
        TutorialRecord.SetTutorialStageHasComplete(TutorialStageType.Haul);
        foreach (var type in (TutorialStageType[])[TutorialStageType.Map, TutorialStageType.Haul])
            TutorialReferencesController.AddTo(sign, type, "Sign");
        StartTutorials([[TutorialStageType.FirstAuction, TutorialStageType.Map, TutorialStageType.Haul]], CreateTutorial(TutorialStageType.FirstAuction),
            CreateTutorial(TutorialStageType.Map, TutorialVersionType.V1, steps[0]), CreateTutorial(TutorialStageType.Haul, TutorialVersionType.V1, steps[1]));
        Assert.Equal([sign], steps[0].GetTarget());
        Assert.Null(steps[1].GetTarget());
    }
}
