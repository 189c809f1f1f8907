namespace Tests.Game.Tutorial;

/// <summary>Tests the order in which tutorials start, and steps whose events come too early or too late.</summary>
public sealed class CourseTests : WorldTest
{
    readonly HashSet<TutorialStageType> done = [];
    readonly List<TutorialStageType> course = [];

    static PlayerTutorialData Record => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    TutorialStage Lesson(TutorialStageType type, TutorialVersionType version = TutorialVersionType.V1, params TutorialStateBase[] steps) => new(type)
    {
        version = version,
        tutorialStates = [.. steps, new WaitDeedState { isDone = () => done.Contains(type) }],
    };

    TutorialController Begin(TutorialStageType[][] order, params TutorialStage[] tutorials)
    {
        DataContainers.Get<SettingsTutorialsConfigScriptable>().Data = new()
        {
            tutorialsOrder = [.. order.Select(static group => new TutorialGroupOrder { tutorialOrderList = [.. group] })],
            tutorials = [.. tutorials.Select(static tutorial => new TutorialEntryConfig
            {
                id = tutorial.tutorialId.tutorialStageType,
                enabled = tutorial.tutorialId.tutorialStageType != TutorialStageType.Ranking,
            })],
        };
        EventManager.Instance.AddListener<OnTutorialChange>(change => course.Add(change.tutorialId.tutorialStageType));
        var guide = new SceneObject("guide").Add<TutorialController>(controller => controller.tutorialList = [.. tutorials]);
        EventManager.Instance.DispatchEvent(new OnSceneLoaded("town", isFirstLoad: true));
        Step(2);
        return guide;
    }

    void Do(TutorialStageType tutorial)
    {
        done.Add(tutorial);
        Step(2);
    }

    [Fact]
    public void Lessons_follow_their_order_without_a_pause_and_wait_until_they_can_begin()
    {
        var map = Lesson(TutorialStageType.Map);
        map.waitRequirements.waitRequirements = [new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.Haul] }];
        // lists one tutorial twice, and adds a disabled one and one for another version of the game, which must not start
        Begin([[TutorialStageType.FirstAuction, TutorialStageType.Ranking],
            [TutorialStageType.Pawnshop, TutorialStageType.FirstAuction, TutorialStageType.Map], [TutorialStageType.Building]],
            Lesson(TutorialStageType.Building), map, Lesson(TutorialStageType.Pawnshop, TutorialVersionType.V2),
            Lesson(TutorialStageType.Pawnshop), Lesson(TutorialStageType.Ranking), Lesson(TutorialStageType.FirstAuction));
        Assert.Equal(TutorialStageType.FirstAuction, Record.currentTutorial);
        Do(TutorialStageType.FirstAuction);
        Do(TutorialStageType.Pawnshop);
        Assert.Equal(TutorialStageType.None, Record.currentTutorial);
        Record.SetTutorialStageHasComplete(TutorialStageType.Haul);
        Step();
        Do(TutorialStageType.Map);
        Do(TutorialStageType.Building);
        Assert.Equal([TutorialStageType.FirstAuction, TutorialStageType.Pawnshop, TutorialStageType.None,
            TutorialStageType.Map, TutorialStageType.Building, TutorialStageType.None], course);
    }

    [Fact]
    public void A_step_that_is_over_ends_no_other_and_one_that_can_never_end_is_left_out()
    {
        var (first, second) = (new WaitDeedState { tutorialName = "first" }, new WaitDeedState { tutorialName = "second" });
        var lost = new WaitDeedState
        {
            tutorialName = "lost",
            triggerNextStateType = TriggerNextStateType.GameEvent,
            typeGameEventName = "Vantor/Events/Nothing",
        };
        var tutorial = Lesson(TutorialStageType.Map, TutorialVersionType.V1, lost, first, second);
        Begin([[TutorialStageType.Map]], tutorial);
        Assert.Equal("first", tutorial.currentSate);
        first.End(TriggerNextStateType.Click);
        Assert.Equal("first", tutorial.currentSate);
        first.End(TriggerNextStateType.Automatic);
        first.End(TriggerNextStateType.Automatic);
        Assert.Equal("second", tutorial.currentSate);
    }

    [Fact]
    public void What_a_lesson_points_at_is_handed_over_before_there_is_a_guide_but_not_when_it_is_learnt()
    {
        var steps = Array.ConvertAll<TutorialStageType, GameObjectState>([TutorialStageType.Map, TutorialStageType.Haul],
            static _ => new() { tutorialName = "Sign", typeGetReference = GameObjectState.TypeGetReference.WaitReference });
        var sign = new SceneObject("sign");
        Record.SetTutorialStageHasComplete(TutorialStageType.Haul);
        foreach (var type in (TutorialStageType[])[TutorialStageType.Map, TutorialStageType.Haul])
            TutorialReferencesController.On(sign, type, "Sign");
        Begin([[TutorialStageType.FirstAuction, TutorialStageType.Map, TutorialStageType.Haul]], Lesson(TutorialStageType.FirstAuction),
            Lesson(TutorialStageType.Map, TutorialVersionType.V1, steps[0]), Lesson(TutorialStageType.Haul, TutorialVersionType.V1, steps[1]));
        Assert.Equal([sign], steps[0].GetTarget());
        Assert.Null(steps[1].GetTarget());
    }
}
