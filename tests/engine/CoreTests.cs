namespace Tests.Engine;

public sealed class CoreTests : WorldTest
{
    static readonly List<string> recordedCalls = [];

    public CoreTests() => recordedCalls.Clear();

    [Fact]
    public void Deactivating_objects_in_OnStarted_does_not_stop_others_from_starting()
    {
        SceneObject[] first = [.. Enumerable.Range(0, 3).Select(static _ => new SceneObject("first").Add<CallRecorder>().Object)];
        new SceneObject("switch").Add<OtherObjectsDeactivator>(toggle => toggle.ObjectsToDeactivate = first);
        for (var last = 0; last < 3; last++)
            new SceneObject("last").Add<CallRecorder>(recorder => recorder.NamePrefix = $"last {last} ");
        StepWorld();
        Assert.Equal(3,
            recordedCalls.Count(static call => call.StartsWith("last", StringComparison.Ordinal) && call.EndsWith("started", StringComparison.Ordinal)));
        recordedCalls.Clear();
        StepWorld();
        Assert.DoesNotContain("step", recordedCalls);
    }

    /// <summary>
    /// Any access from another thread must throw an exception at once, because sharing a world between threads causes errors that are rare and hard to find.
    /// </summary>
    [Fact]
    public void World_can_only_be_used_on_its_own_thread()
    {
        var target = new SceneObject("thing");
        Action[] touches = [() => _ = global::Engine.World.Current, () => new SceneObject("other"),
            () => target.Add<IdleComponent>(), () => target.SetActive(false), () => _ = World.Audio];
        var ownThread = Environment.CurrentManagedThreadId;
        var refused = 0;
        var result = 0;
        var worker = new Thread(() => refused = touches.Count(static touch => Record.Exception(touch) is InvalidOperationException));
        worker.Start();
        worker.Join();
        Assert.Equal(touches.Length, refused);

        Work().Forget();
        StepWorld(2);
        Assert.Equal(ownThread, result);

        async Task Work()
        {
            await BackgroundWork.Run(static () => Thread.Sleep(5));
            target.SetActive(false);
            result = Environment.CurrentManagedThreadId;
        }
    }

    [Fact]
    public void Wait_counts_game_steps_instead_of_real_time()
    {
        var wait = Wait.Seconds(1);
        Clock.Advance(TimeSpan.FromSeconds(9));
        StepWorld(GameTime.StepsPerSecond - 1);
        Assert.False(wait.IsCompleted);
        StepWorld();
        Assert.True(wait.IsCompleted);
    }

    [Fact]
    public void Component_lifecycle_methods_are_called_in_order()
    {
        var target = new SceneObject("thing");
        target.Add<CallRecorder>();
        Assert.Equal(["created", "enabled"], recordedCalls);
        StepWorld(2);
        target.SetActive(false);
        StepWorld();
        target.SetActive(true);
        StepWorld();
        target.Destroy();
        StepWorld();
        Assert.Equal(["created", "enabled", "started", "step", "step", "disabled", "enabled", "step", "disabled", "destroyed"], recordedCalls);
    }

    [Fact]
    public void Components_receive_OnQuit_when_the_game_loop_throws_an_exception()
    {
        new SceneObject("thing").Add<CallRecorder>();
        World.StepEnds += static () => throw new InvalidOperationException("on purpose");
        Assert.Throws<InvalidOperationException>(() => new GameLoop(World, new HeadlessDevice()).Run(() =>
        {
            Clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            return recordedCalls.Count < 100;
        }));
        Assert.Equal("quit", recordedCalls[^1]);
    }

    [Fact]
    public void Component_below_an_inactive_object_is_created_on_activation()
    {
        var parent = new SceneObject("parent") { IsActiveSelf = false };
        var child = new SceneObject("child", parent);
        child.Add<CallRecorder>();
        Assert.Empty(recordedCalls);
        parent.SetActive(true);
        Assert.Equal(["created", "enabled"], recordedCalls);
    }

    [Fact]
    public void Scene_creates_all_components_before_starting_any_despite_exceptions()
    {
        World.Scenes.Register("two", _ =>
        {
            new SceneObject("a").Add<CallRecorder>(recorder => (recorder.NamePrefix, recorder.ThrowsOnCall) = ("a ", true));
            new SceneObject("b").Add<CallRecorder>(recorder => recorder.NamePrefix = "b ");
        });
        var load = World.Scenes.Load("two");
        StepWorld(2);
        Assert.True(load.IsDone);
        Assert.Equal(["a created", "b created", "a enabled", "b enabled", "a started", "b started", "a step", "b step"], recordedCalls[..8]);
    }

    [Fact]
    public void Failed_scene_load_reports_the_failure_and_leaves_no_objects()
    {
        World.Scenes.Register("broken", _ =>
        {
            new SceneObject("half").SetAsFirstSibling();
            throw new InvalidOperationException("on purpose");
        });
        var broken = World.Scenes.Load("broken", additive: true);
        var unknown = World.Scenes.Load("nowhere");
        StepWorld(3);
        Assert.NotNull(broken.Failure);
        Assert.NotNull(unknown.Failure);
        Assert.Null(World.Scenes.FindObject("half"));
    }

    [Fact]
    public void World_position_follows_the_parent_and_survives_a_parent_change()
    {
        var parent = new SceneObject("parent") { LocalPosition = new(10, 0, 0), LocalScale = new(2) };
        parent.LocalEulerAngles = new(0, 90, 0);
        var child = new SceneObject("child", parent) { LocalPosition = new(0, 0, 1) };
        Near(new(12, 0, 0), child.Position);
        Near(new(0, 90, 0), parent.LocalEulerAngles);
        child.SetParent(null);
        Near(new(12, 0, 0), child.Position);
        Near(new(2), child.WorldScale);
        child.SetParent(parent, keepWorld: false);
        parent.Position = Vector3.Zero;
        child.Position = new(4, 5, 6);
        Near(new(4, 5, 6), child.Position);

        static void Near(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 1e-4, $"{actual} is not {expected}");
    }

    [Fact]
    public void Anchored_rectangle_keeps_its_margins_when_the_parent_is_resized()
    {
        var canvas = new SceneObject("canvas", rect: true);
        canvas.Rect!.PlaceAtAnchor(Vector2.Zero, new(1280, 720));
        canvas.Position = Vector3.Zero;
        var panel = new SceneObject("panel", canvas).Rect!;
        panel.AnchorMin = Vector2.Zero;
        panel.AnchorMax = Vector2.One;
        panel.OffsetMin = new(20, 10);
        panel.OffsetMax = new(-40, -30);
        Assert.Equal(new Box2(new(20, 10), new(1240, 690)), panel.WorldBounds);
        canvas.Rect.Size = new(1000, 500);
        Assert.Equal(new Box2(new(20, 10), new(960, 470)), panel.WorldBounds);
        var badge = new SceneObject("badge", panel.Object).Rect!.PlaceAtAnchor(Vector2.One, new(24), new(-8));
        Assert.Equal(new Vector3(952, 462, 0), badge.Object.Position);
        badge.Object.Position = new(100, 100, 0);
        Assert.Equal(new Vector2(100 - 960, 100 - 470), badge.AnchoredPosition);
    }

    [Fact]
    public void Routine_can_wait_and_nest_and_stops_when_its_object_is_deactivated()
    {
        var owner = new SceneObject("owner").Add<CallRecorder>();
        recordedCalls.Clear();
        var task = new TaskCompletionSource();
        owner.StartRoutine(Work());
        Assert.Equal(["begun"], recordedCalls);
        owner.Enabled = true;
        StepWorld(29);
        Assert.DoesNotContain("half a second", recordedCalls);
        StepWorld();
        Assert.Contains("half a second", recordedCalls);
        StepWorld(5);
        Assert.DoesNotContain("task", recordedCalls);
        task.SetResult();
        StepWorld();
        Assert.Contains("task", recordedCalls);
        owner.Object.SetActive(false);
        Assert.Contains("given back", recordedCalls);

        IEnumerator Work()
        {
            recordedCalls.Add("begun");
            yield return Inner();
            yield return task.Task;
            recordedCalls.Add("task");
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                recordedCalls.Add("given back");
            }
        }

        static IEnumerator Inner()
        {
            yield return new WaitSeconds(0.5f);
            recordedCalls.Add("half a second");
        }
    }

    [Fact]
    public void Tween_can_be_skipped_and_stops_when_its_target_is_destroyed()
    {
        var target = new SceneObject("thing");
        var ends = 0;
        target.TweenPosition(new(10, 0, 0), 1, Ease.Linear).OnEnd = () => ends++;
        StepWorld(30);
        Assert.Equal(5, target.Position.X, 0.01);
        World.Tweens.SkipToEnd(target);
        Assert.Equal(10, target.Position.X);
        Assert.Equal(1, ends);
        target.TweenPosition(Vector3.Zero, 1).OnEnd = () => ends++;
        target.Destroy();
        StepWorld(70);
        Assert.Equal(1, ends);
        Assert.Equal(0, World.Tweens.RunningCount);
    }

    [Fact]
    public void Awaited_delay_ends_after_the_matching_number_of_steps()
    {
        var log = new List<string>();
        Wait().Forget();
        StepWorld(59);
        Assert.Empty(log);
        StepWorld(2);
        Assert.Equal(["a second later"], log);

        async Task Wait()
        {
            await Task.Delay(TimeSpan.FromSeconds(1), Clock);
            log.Add("a second later");
        }
    }

    /// <summary>
    /// A test runner may set its own synchronization context, in which awaiting code would never continue. Using the world must replace it by the world's
    /// context.
    /// </summary>
    [Fact]
    public void Using_a_world_replaces_a_foreign_synchronization_context()
    {
        SynchronizationContext.SetSynchronizationContext(new());
        _ = new SceneObject("thing");
        Assert.Same(typeof(World).Assembly, SynchronizationContext.Current!.GetType().Assembly);
    }

    [Fact]
    public void World_step_without_changes_allocates_no_memory()
    {
        for (var index = 0; index < 100; index++)
            new SceneObject("still").Add<IdleComponent>();
        StepWorld(10);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFramesWithoutTime(100)));
    }

    [Fact]
    public void F11_switches_full_screen_on_and_off()
    {
        var device = new HeadlessDevice();
        var loop = new GameLoop(World, device);
        foreach (var isFull in (bool[])[true, false])
        {
            device.AddInput(new InputEvent(InputKind.KeyDown, default, Key: Key.F11));
            loop.RunFrame();
            Assert.Equal(isFull, device.IsFullScreen);
        }
    }

    [Fact]
    public void Minimised_game_pauses_only_if_PausesWhenMinimised_is_set()
    {
        new SceneObject("thing").Add<CallRecorder>();
        var loop = new GameLoop(World, new HeadlessDevice { IsMinimised = true });
        foreach (var rests in (bool[])[true, false])
        {
            World.PausesWhenMinimised = rests;
            Clock.Advance(GameLoop.MaxGameTimePerFrame);
            loop.RunFrame();
            Assert.Equal(!rests, recordedCalls.Contains("step"));
        }
    }

    sealed class IdleComponent : Component
    {
        protected override void OnStep() { }
    }

    sealed class CallRecorder : Component
    {
        public string NamePrefix = "";
        public bool ThrowsOnCall;

        protected override void OnCreated() => RecordCall("created");
        protected override void OnEnabled() => RecordCall("enabled");
        protected override void OnStarted() => RecordCall("started");
        protected override void OnStep() => RecordCall("step");
        protected override void OnDisabled() => RecordCall("disabled");
        protected override void OnDestroyed() => RecordCall("destroyed");
        protected override void OnQuit() => RecordCall("quit");

        void RecordCall(string entry)
        {
            recordedCalls.Add(NamePrefix + entry);
            if (ThrowsOnCall)
                throw new InvalidOperationException("on purpose");
        }
    }

    sealed class OtherObjectsDeactivator : Component
    {
        public SceneObject[] ObjectsToDeactivate = [];

        protected override void OnStarted() => Array.ForEach(ObjectsToDeactivate, static other => other.SetActive(false));
    }
}
