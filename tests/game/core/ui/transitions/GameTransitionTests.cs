namespace Tests.Game.Core.Ui.Transitions;

/// <summary>Tests transitions that show and hide an object.</summary>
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

    /// <summary>How far the combined transition moves the object, and by how many degrees it turns the object.</summary>
    const float MoveDistance = 100, TurnDegrees = 350;

    /// <summary>Adds a transition that moves the object in one second. Its other animations take less than half a second.</summary>
    AllInOneTransition AddCombinedTransition() => movedObject.Add<AllInOneTransition>(static transition =>
    {
        transition.CreateOrResetMoveReferences();
        transition.move.refs[1]!.LocalPosition = new(MoveDistance, 0, 0);
        transition.move.enabled = true;
        transition.move.isLocal = true;
        transition.move.movementTime = 1;
        transition.move.tweenType = Ease.Linear;

        transition.scale.enabled = true;
        transition.scale.enterDelay = 0.1f;

        transition.rotate.enabled = true;
        transition.rotate.refs = [Vector3.Zero, new(0, 0, TurnDegrees)];

        // this group fades the object, and deactivates it when it has faded out
        transition.canvasGroup.enabled = true;
        transition.canvasGroup.disableGOWhenDone = true;
        transition.canvasGroup.movementTime = 0.2f;
    });

    [Fact]
    public void Combined_transition_runs_each_animation_with_its_own_duration()
    {
        var transition = AddCombinedTransition();
        transition.SetState(false);

        // the object must catch touches from the beginning, but its buttons must not work before it is fully visible
        transition.Show();
        Assert.True(movedObject.IsActiveSelf);
        Assert.True(transition.TargetCanvas.CatchesTouches);
        Assert.False(transition.TargetCanvas.IsInteractable);

        // after half a second, the movement must be halfway, and the shorter animations must have ended
        StepWorld(30);
        Assert.Equal(MoveDistance / 2, movedObject.LocalPosition.X, 0.1f);
        Assert.Equal(TurnDegrees - 360, movedObject.LocalEulerAngles.Z, 0.1f);
        Assert.Equal(Vector3.One, movedObject.LocalScale);
        Assert.Equal(1f, transition.TargetCanvas.Alpha);
        Assert.True(transition.TargetCanvas.IsInteractable);

        // hidden during its movement, the object must first jump to the end of the movement
        transition.Hide();
        Assert.Equal(MoveDistance, movedObject.LocalPosition.X, 0.1f);
        Assert.False(transition.TargetCanvas.IsInteractable);

        // then it must move back, and be deactivated
        StepWorld(70);
        Assert.False(movedObject.IsActiveSelf);
        Assert.Equal(0f, movedObject.LocalPosition.X);
    }

    [Fact]
    public void Curtain_transition_moves_its_parts_without_resizing_them()
    {
        // the curtain has only one part, a cloud as large as the screen; while it is hidden, it lies 1.2 screens to the right
        var screen = Canvas.Create("screen").Object;
        var cloud = new SceneObject("cloud", screen);
        var hiddenOffset = new Vector2(1.2f, 0);
        var curtain = screen.Add<CurtainTransition>(curtain => curtain.parts = [new(cloud, hiddenOffset)]);

        // the hidden curtain must not catch touches
        var cornerOfScreen = Vector2.One;
        curtain.SetState(false);
        Assert.False(World.Ui.Input.IsOverInterface(cornerOfScreen));

        // as soon as the cloud begins to move in, the whole screen must be blocked for touches
        curtain.Show();
        Assert.True(World.Ui.Input.IsOverInterface(cornerOfScreen));

        // records the different sizes and positions of the cloud during its movement
        var sizes = new HashSet<Vector2>();
        var leftEdges = new HashSet<float>();
        for (var step = 0; step < 30; step++)
        {
            StepWorld();
            sizes.Add(cloud.Rect!.Size);
            leftEdges.Add(cloud.Rect.WorldBounds.Min.X);
        }

        // the cloud must have kept its size, have moved in small steps, and cover the screen in the end
        Assert.Equal([screen.Rect!.Size], sizes);
        Assert.True(leftEdges.Count > 10);
        Assert.Equal(0, leftEdges.Last());
    }

    [Fact]
    public void Element_that_shrinks_away_is_never_upside_down()
    {
        // with this ease, the size goes a little beyond its final value
        var transition = movedObject.Add<ScaleTransition>(static shrinking => shrinking.tweenType = Ease.BackOut);
        transition.Hide();
        for (var step = 0; step < 30; step++)
        {
            StepWorld();
            Assert.True(movedObject.LocalScale.Y >= 0);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Button_grows_when_it_appears(bool alsoFades)
    {
        movedObject.Add<Button>().ScaleWhenTouched();
        BaseTransition transition = alsoFades ? movedObject.AddScaleAndFadeTransition() : movedObject.AddScaleTransition();
        transition.Show();
        StepWorld();
        Assert.True(movedObject.LocalScale.X < 0.9f);
    }

    [Fact]
    public void Reversed_transition_plays_no_delayed_sound_and_only_calls_the_hiding_callback()
    {
        // one transition plays a sound when an element appears, and the other one calls callbacks; both wait a moment before they do so
        EventManager.Instance.AddListener<TriggerAudio>(_ => recordedCalls.Add("sound"));
        var soundTransition = AddHiddenTransition<AudioTransition>(transition => transition.enterDelay = 0.2f);
        var callbackTransition = AddHiddenTransition<CustomTransition>(transition =>
        {
            transition.enterDelay = 0.1f;
            transition.OnEnterState.Add(() => recordedCalls.Add("shown"));
            transition.OnExitState.Add(() => recordedCalls.Add("hidden"));
        });

        // the element is hidden before this time has passed
        soundTransition.Show();
        soundTransition.Hide();
        callbackTransition.Show();
        callbackTransition.Hide();
        StepWorld(30);

        // no sound may be played; Show and Hide have each led to a call, and at that time the element was already hidden again
        Assert.Equal(["hidden", "hidden"], recordedCalls);

        // SetState shows the element at once, so the callback must be called at once, too
        recordedCalls.Clear();
        callbackTransition.SetState(true);
        Assert.Equal(["shown"], recordedCalls);

        // SetState must play no sound, so the only sound is that of Show
        soundTransition.SetState(true);
        soundTransition.SetState(false);
        soundTransition.Show();
        StepWorld(30);
        Assert.Equal(["shown", "sound"], recordedCalls);
    }

    /// <summary>Adds four hidden children, and a transition that shows and hides them one after another.</summary>
    LinearElementsTransition AddTransitionOfChildren()
    {
        var parent = new SceneObject("content", movedObject);
        for (var index = 0; index < 4; index++)
            new SceneObject($"{index}", parent).Add<ScaleTransition>(static child => child.hasEntered = false);
        return AddHiddenTransition<LinearElementsTransition>(line => line.content = parent);
    }

    /// <summary>Returns a "+" for each child that is shown, and a "-" for each hidden one.</summary>
    static string GetShownChildren(LinearElementsTransition line) =>
        string.Concat(line.content.Children.Select(static child => child.Get<ScaleTransition>()!.hasEntered ? '+' : '-'));

    [Fact]
    public void Children_appear_one_after_another_and_are_hidden_with_their_parent()
    {
        var line = AddTransitionOfChildren();

        // the active children must appear at intervals, and the inactive one must be left out
        line.content.Children[1].SetActive(false);
        line.Show();
        Assert.Equal("----", GetShownChildren(line));
        StepWorld(2);
        Assert.Equal("+---", GetShownChildren(line));
        StepWorld(10);
        Assert.Equal("+-+-", GetShownChildren(line));
        StepWorld(10);
        Assert.Equal("+-++", GetShownChildren(line));

        // this transition does the opposite of the other one, so its Show hides the children one after another
        var opposite = AddHiddenTransition<InvertTransition>(inverted => inverted.transition = line);
        line.SetState(true);
        opposite.Show();
        StepWorld(15);
        Assert.True(line.content.IsActiveSelf);

        // if the parent is deactivated meanwhile, the remaining children must be hidden at once
        movedObject.SetActive(false);
        Assert.Equal("----", GetShownChildren(line));
        Assert.False(line.content.IsActiveSelf);
    }

    [Fact]
    public void Children_do_not_appear_after_their_transition_was_reversed()
    {
        var line = AddTransitionOfChildren();
        var children = line.content.Children;
        line.SetState(false);
        line.disableChildsFirst = true; // each child is inactive until it appears
        line.enterDelay = 0.1f;

        // the transition is reversed when only the first child has appeared
        line.Show();
        StepWorld(8);
        Assert.True(children[0].Get<ScaleTransition>()!.hasEntered);
        Assert.False(children[2].IsActiveSelf);
        line.Hide();

        // all children must be hidden, and their parent inactive
        StepWorld(60);
        Assert.Equal("----", GetShownChildren(line));
        Assert.False(line.content.IsActiveSelf);

        // the other children must be active again, because the transition would leave them out the next time
        Assert.True(children[2].IsActiveSelf);
    }

    [Fact]
    public void Animation_transition_sets_animator_parameters_until_it_is_disabled()
    {
        // the animator changes its state from "rest" to "wave" as soon as the trigger "go" is set
        var animator = movedObject.Add<Animator>().AddState(new("rest")).AddState(new("wave", Seconds: 1))
            .AddTransition("rest", "wave", static component => component.HasTrigger("go"));

        // the transition sets this trigger after 0.1 seconds, and the other parameters at once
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

        // reversed at once, the transition must never set the trigger
        transition.Show();
        transition.Hide();
        StepWorld(12);
        Assert.Equal("rest", animator.CurrentStateName);
        Assert.True(animator.GetBool("closed"));
        Assert.Equal(1, animator.GetInt("count"));

        // the trigger must be set later than the other parameters
        transition.Show();
        StepWorld(3);
        Assert.Equal("rest", animator.CurrentStateName);
        Assert.False(animator.GetBool("closed"));
        Assert.Equal(3, animator.GetInt("count"));
        StepWorld(6);
        Assert.Equal("wave", animator.CurrentStateName);

        // without the transition, the animator must have its original values again
        transition.Enabled = false;
        Assert.Equal("rest", animator.CurrentStateName);
        Assert.Equal(0, animator.GetInt("count"));
    }

    [Fact]
    public void Element_only_appears_and_disappears_while_the_curtain_covers_it()
    {
        var cloth = new SceneObject("cloth", parent: new SceneObject("cover", rect: true));
        var curtain = cloth.Parent!.Add<CurtainTransition>(curtain => curtain.parts = [new(cloth, hiddenOffset: new(0, 1))]);
        var group = movedObject.Add<CanvasGroup>();
        var transition = new SceneObject("transition").Add<BehindCurtainTransition>(transition =>
        {
            transition.element = movedObject;
            transition.group = group;
            transition.curtain = curtain;
        });
        transition.SetState(doEnable: true);

        // the curtain needs 0.3 seconds, which are 18 steps
        transition.Hide();
        StepWorld(15);
        Assert.True(movedObject.IsActiveSelf);
        Assert.True(curtain.hasEntered);
        StepWorld(5);
        Assert.False(movedObject.IsActiveSelf);

        // the element must return, although it is shown again while the curtain is still moving
        transition.Show();
        StepWorld(120);
        Assert.True(movedObject.IsActiveSelf);
        Assert.True(group.CatchesTouches);
        Assert.False(curtain.hasEntered);
        Assert.False(transition.IsMoving);
    }
}
