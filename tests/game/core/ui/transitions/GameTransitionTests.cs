namespace Tests.Game.Core.Ui.Transitions;

public sealed class GameTransitionTests : WorldTest
{
    readonly SceneObject movedObject;
    readonly List<string> recordedCalls = [];

    public GameTransitionTests() => movedObject = new("thing", rect: true);

    T AddHiddenTransition<T>(Action<T>? configure = null) where T : BaseTransition, new() => movedObject.Add<T>(component =>
    {
        component.hasEntered = false;
        configure?.Invoke(component);
    });

    [Fact]
    public void Combined_transition_runs_each_animation_with_its_own_duration()
    {
        var all = AddHiddenTransition<AllInOneTransition>(all =>
        {
            all.CreateOrResetMoveReferences();
            all.move.refs[1]!.LocalPosition = new(100, 0, 0);
            (all.move.enabled, all.move.isLocal, all.move.movementTime, all.move.tweenType) = (true, true, 1, Ease.Linear);
            (all.scale.enabled, all.scale.enterDelay) = (true, 0.5f);
            (all.rotate.enabled, all.rotate.refs) = (true, [Vector3.Zero, new(0, 0, 350)]);
            (all.canvasGroup.enabled, all.canvasGroup.disableGOWhenDone, all.canvasGroup.movementTime) = (true, true, 0.2f);
        });
        all.SetState(false);
        all.DoTween(true);
        Assert.Equal((true, true, true), (all.TargetCanvas.CatchesTouches, movedObject.IsActiveSelf, all.TargetCanvas.IsInteractable));
        StepWorld(30);
        Assert.Equal(50, movedObject.LocalPosition.X, 0.1f);
        Assert.Equal(-10, movedObject.LocalEulerAngles.Z, 0.1f);
        Assert.Equal((1f, Vector3.One), (all.TargetCanvas.Alpha, movedObject.LocalScale));
        all.DoTween(false);
        Assert.Equal(100, movedObject.LocalPosition.X, 0.1f);
        Assert.False(all.TargetCanvas.IsInteractable);
        StepWorld(70);
        Assert.Equal((false, 0f), (movedObject.IsActiveSelf, movedObject.LocalPosition.X));
    }

    [Fact]
    public void Curtain_transition_moves_its_parts_without_resizing_them()
    {
        var screen = Canvas.Create("screen").Object;
        var cloud = new SceneObject("cloud", screen);
        var curtain = screen.Add<CurtainTransition>(curtain => curtain.parts = [new(cloud, new(1.2f, 0))]);
        curtain.SetState(false);
        Assert.False(World.Ui.Input.IsOverInterface(new(1, 1)));
        curtain.DoTween(true);
        // the page behind the curtain can't be tapped any more, although the cloud is still outside the screen
        Assert.True(World.Ui.Input.IsOverInterface(new(1, 1)));
        var (sizes, positions) = (new HashSet<Vector2>(), new HashSet<float>());
        for (var step = 0; step < 30; step++)
        {
            StepWorld();
            sizes.Add(cloud.Rect!.Size);
            positions.Add(cloud.Rect.WorldBounds.Min.X);
        }
        Assert.Equal([screen.Rect!.Size], sizes);
        Assert.Equal((true, 0), (positions.Count > 10, positions.Last()));
    }

    [Fact]
    public void Delayed_sound_and_callback_are_dropped_if_the_transition_is_reversed()
    {
        EventManager.Instance.AddListener<TriggerAudio>(_ => recordedCalls.Add("sound"));
        var audio = AddHiddenTransition<AudioTransition>(audio => audio.enterDelay = 0.2f);
        var custom = AddHiddenTransition<CustomTransition>(custom =>
        {
            custom.enterDelay = 0.1f;
            custom.OnEnterState.Add(() => recordedCalls.Add("in"));
            custom.OnExitState.Add(() => recordedCalls.Add("out"));
        });
        foreach (var transition in (BaseTransition[])[audio, custom])
        {
            transition.DoTween(true);
            transition.DoTween(false);
        }
        StepWorld(30);
        Assert.Equal(["out", "out"], recordedCalls);
        recordedCalls.Clear();
        audio.SetState(true);
        audio.SetState(false);
        audio.DoTween(true);
        custom.SetState(true);
        StepWorld(30);
        Assert.Equal(["in", "sound"], recordedCalls);
    }

    [Fact]
    public void Children_appear_one_after_another_and_are_hidden_with_their_parent()
    {
        var content = new SceneObject("content", movedObject);
        var children = Enumerable.Range(0, 4)
            .Select(index => new SceneObject($"{index}", content).Add<ScaleTransition>(static child => child.hasEntered = false)).ToArray();
        children[1].Object.SetActive(false);
        var line = movedObject.Add<LinearElementsTransition>(line => (line.content, line.hasEntered) = (content, false));
        var inverted = AddHiddenTransition<InvertTransition>(inverted => inverted.transition = line);
        line.DoTween(true);
        Assert.Equal("----", Shown());
        StepWorld(2);
        Assert.Equal("+---", Shown());
        StepWorld(10);
        Assert.Equal("+-+-", Shown());
        StepWorld(10);
        Assert.Equal("+-++", Shown());

        // hides the children again before all of them have appeared; the others must not appear afterwards
        line.SetState(false);
        (line.disableChildsFirst, line.enterDelay) = (true, 0.1f);
        line.DoTween(true);
        StepWorld(8);
        Assert.Equal((true, false), (children[0].hasEntered, children[2].Object.IsActiveSelf));
        line.DoTween(false);
        StepWorld(60);
        Assert.Equal(("----", false, true), (Shown(), content.IsActiveSelf, children[2].Object.IsActiveSelf));

        line.SetState(true);
        inverted.DoTween(true);
        StepWorld(15);
        Assert.True(content.IsActiveSelf);
        movedObject.SetActive(false);
        Assert.Equal(("----", false), (Shown(), content.IsActiveSelf));

        string Shown() => string.Concat(children.Select(static child => child.hasEntered ? '+' : '-'));
    }

    [Fact]
    public void Animation_transition_sets_animator_parameters_until_it_is_disabled()
    {
        var animator = movedObject.Add<Animator>().AddState(new("rest")).AddState(new("wave", 1))
            .AddTransition("rest", "wave", static component => component.HasTrigger("go"));
        var transition = AddHiddenTransition<AnimationTransition>(transition =>
        {
            transition.animator = animator;
            transition.animationSettings =
            [
                new() { paramType = AnimationTransition.ParameterType.TRIGGER, paramName = "go", delayEnter = 0.1f },
                new() { paramType = AnimationTransition.ParameterType.BOOL, paramName = "closed", boolParamValue = false },
                new() { paramType = AnimationTransition.ParameterType.INTEGER, paramName = "count", enterIntParamValue = 3, exitIntParamValue = 1 },
            ];
        });
        transition.DoTween(true);
        transition.DoTween(false);
        StepWorld(12);
        Assert.Equal(("rest", true, 1), (animator.CurrentStateName, animator.GetBool("closed"), animator.GetInt("count")));
        transition.DoTween(true);
        StepWorld(3);
        Assert.Equal(("rest", false, 3), (animator.CurrentStateName, animator.GetBool("closed"), animator.GetInt("count")));
        StepWorld(6);
        Assert.Equal("wave", animator.CurrentStateName);
        transition.Enabled = false;
        Assert.Equal(("rest", 0), (animator.CurrentStateName, animator.GetInt("count")));
    }
}
