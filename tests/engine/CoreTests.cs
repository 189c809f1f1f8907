namespace Tests.Engine;

public sealed class CoreTests : WorldTest
{
    static readonly List<string> recordedCalls = [];

    public CoreTests() => recordedCalls.Clear();

    [Fact]
    public void Deactivating_objects_in_OnStarted_does_not_stop_others_from_starting()
    {
        // objects start in the order of their creation, so the earlier ones are deactivated after they have started
        const int earlierCount = 3, laterCount = 3;
        SceneObject[] earlierObjects = [.. Enumerable.Range(0, earlierCount).Select(static _ => AddRecorder("earlier").Object)];
        new SceneObject("deactivator").Add<OtherObjectsDeactivator>(deactivator => deactivator.ObjectsToDeactivate = earlierObjects);
        for (var index = 0; index < laterCount; index++)
            AddRecorder("later");

        StepWorld();
        Assert.Equal(laterCount, recordedCalls.Count(static call => call == "later started"));

        // the deactivated objects run no steps
        recordedCalls.Clear();
        StepWorld();
        Assert.DoesNotContain("earlier step", recordedCalls);
    }

    /// <summary>Adds an object whose calls are recorded together with its name, such as "lamp started".</summary>
    static CallRecorder AddRecorder(string name) => new SceneObject(name).Add<CallRecorder>(recorder => recorder.NamePrefix = $"{name} ");

    /// <summary>Any access from another thread must throw an exception at once, because sharing a world between threads causes errors that are rare and hard to
    /// find.</summary>
    [Fact]
    public void World_can_only_be_used_on_its_own_thread()
    {
        var target = new SceneObject("thing");
        Action[] forbiddenCalls =
        [
            () => _ = global::Engine.World.Current,
            () => new SceneObject("other"),
            () => target.Add<IdleComponent>(),
            () => target.SetActive(false),
            () => _ = World.Audio,
        ];

        var refusedCount = 0;
        var otherThread = new Thread(CountRefusedCalls);
        otherThread.Start();
        otherThread.Join();
        Assert.Equal(forbiddenCalls.Length, refusedCount);

        void CountRefusedCalls() => refusedCount = forbiddenCalls.Count(static call => Record.Exception(call) is InvalidOperationException);
    }

    [Fact]
    public void Asynchronous_method_continues_on_the_world_thread_after_background_work()
    {
        var target = new SceneObject("thing");
        var continuationThread = 0;
        AwaitBackgroundWork().Forget();
        StepWorld(2);
        Assert.Equal(Environment.CurrentManagedThreadId, continuationThread);

        async Task AwaitBackgroundWork()
        {
            await BackgroundWork.Run(static () => Thread.Sleep(5));
            target.SetActive(false); // throws an exception on any other thread
            continuationThread = Environment.CurrentManagedThreadId;
        }
    }

    [Fact]
    public void Wait_counts_game_steps_instead_of_real_time()
    {
        var wait = Wait.Seconds(1);
        Clock.Advance(TimeSpan.FromSeconds(9)); // must not count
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
        var loop = new GameLoop(World, new HeadlessDevice());
        Assert.Throws<InvalidOperationException>(() => loop.Run(shouldContinue: AdvanceClock));
        Assert.Equal("quit", recordedCalls[^1]);

        // each step records a call, so this condition ends the loop if the exception never comes
        bool AdvanceClock()
        {
            Clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            return recordedCalls.Count < 100;
        }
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
        // the component of the first object throws an exception in each of its methods
        World.Scenes.Register("two", static _ =>
        {
            AddRecorder("a").ThrowsOnCall = true;
            AddRecorder("b");
        });

        // the methods of the second object must be called nevertheless, and in the same order
        var load = World.Scenes.Load("two");
        StepWorld(2);
        Assert.True(load.IsDone);
        Assert.Equal(["a created", "b created", "a enabled", "b enabled", "a started", "b started", "a step", "b step"], recordedCalls[..8]);
    }

    [Fact]
    public void Failed_scene_load_reports_the_failure_and_leaves_no_objects()
    {
        // this scene fails after it has created its first object
        World.Scenes.Register("broken", static scene =>
        {
            _ = new SceneObject("first object");
            throw new InvalidOperationException("on purpose");
        });
        var loadOfBrokenScene = World.Scenes.Load("broken", additive: true);
        var loadOfUnknownScene = World.Scenes.Load("nowhere");
        StepWorld(3);
        Assert.NotNull(loadOfBrokenScene.Failure);
        Assert.NotNull(loadOfUnknownScene.Failure);
        Assert.Null(World.Scenes.FindObject("first object"));
    }

    [Fact]
    public void World_position_follows_the_parent_and_survives_a_parent_change()
    {
        const float parentX = 10, parentScale = 2;
        var parent = new SceneObject("parent") { LocalPosition = new(parentX, 0, 0), LocalScale = new(parentScale), LocalEulerAngles = new(0, 90, 0) };
        AssertNear(new(0, 90, 0), parent.LocalEulerAngles);

        // the parent is turned so that its z axis points to the right. So the child lies to the right of it, at a distance of one enlarged unit
        var child = new SceneObject("child", parent) { LocalPosition = Vector3.UnitZ };
        var positionInWorld = new Vector3(parentX + parentScale, 0, 0);
        AssertNear(positionInWorld, child.Position);

        // without the parent, the child keeps its place and size in the world
        child.SetParent(null);
        AssertNear(positionInWorld, child.Position);
        AssertNear(new(parentScale), child.WorldScale);

        // the child's position in the world can also be set while it has a parent
        child.SetParent(parent, keepWorld: false);
        parent.Position = Vector3.Zero;
        child.Position = new(4, 5, 6);
        AssertNear(new(4, 5, 6), child.Position);

        static void AssertNear(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 1e-4, $"{actual} is not {expected}");
    }

    [Fact]
    public void Anchored_rectangle_keeps_its_margins_when_the_parent_is_resized()
    {
        var canvas = new SceneObject("canvas", rect: true);
        canvas.Rect!.PlaceAtAnchor(Vector2.Zero, size: new(1280, 720));
        canvas.Position = Vector3.Zero; // its lower left corner is at the origin

        // the panel fills the canvas, except for these margins
        const int left = 20, bottom = 10, right = 40, top = 30;
        var panel = new SceneObject("panel", canvas).Rect!;
        panel.AnchorMin = Vector2.Zero;
        panel.AnchorMax = Vector2.One;
        panel.OffsetMin = new(left, bottom);
        panel.OffsetMax = new(-right, -top);
        Assert.Equal(new Box2(new(left, bottom), new(1280 - right, 720 - top)), panel.WorldBounds);

        canvas.Rect.Size = new(1000, 500);
        Assert.Equal(new Box2(new(left, bottom), new(1000 - right, 500 - top)), panel.WorldBounds);

        // the upper right corner of a badge lies 8 units to the left of the panel's upper right corner, and 8 units below it
        var panelCorner = panel.WorldBounds.Max;
        var badge = new SceneObject("badge", panel.Object).Rect!.PlaceAtAnchor(anchor: Vector2.One, size: new(24), offset: new(-8));
        Assert.Equal(new Vector3(panelCorner.X - 8, panelCorner.Y - 8, 0), badge.Object.Position);

        // if the badge is moved to a position in the world, its position relative to the panel's corner changes too
        badge.Object.Position = new(100, 100, 0);
        Assert.Equal(new Vector2(100 - panelCorner.X, 100 - panelCorner.Y), badge.AnchoredPosition);
    }

    [Fact]
    public void Routine_waits_for_the_end_of_another_routine_and_of_a_task()
    {
        var progress = "";
        var awaitedTask = new TaskCompletionSource();
        var owner = new SceneObject("owner").Add<IdleComponent>();
        owner.StartRoutine(RunOuterRoutine());
        Assert.Equal("begun", progress);

        // the component is enabled already, so this must not affect its routine
        owner.Enabled = true;

        // the inner routine takes half a second
        StepWorld(GameTime.StepsPerSecond / 2 - 1);
        Assert.Equal("begun", progress);
        StepWorld();
        Assert.Equal("inner routine ended", progress);

        // the outer routine then waits for the task
        StepWorld(5);
        Assert.Equal("inner routine ended", progress);
        awaitedTask.SetResult();
        StepWorld();
        Assert.Equal("task completed", progress);

        IEnumerator RunOuterRoutine()
        {
            progress = "begun";
            yield return RunInnerRoutine();
            progress = "inner routine ended";
            yield return awaitedTask.Task;
            progress = "task completed";
        }

        static IEnumerator RunInnerRoutine()
        {
            yield return new WaitSeconds(0.5f);
        }
    }

    [Fact]
    public void Routine_runs_its_finally_block_when_its_object_is_deactivated()
    {
        var hasRunFinallyBlock = false;
        var owner = new SceneObject("owner").Add<IdleComponent>();
        owner.StartRoutine(RunForever());
        StepWorld();
        owner.Object.SetActive(false);
        Assert.True(hasRunFinallyBlock);

        IEnumerator RunForever()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                hasRunFinallyBlock = true;
            }
        }
    }

    [Fact]
    public void Tween_can_be_skipped_and_stops_when_its_target_is_destroyed()
    {
        var target = new SceneObject("thing");
        var endCount = 0;
        target.TweenPosition(new(10, 0, 0), seconds: 1, Ease.Linear).OnEnd = () => endCount++;

        // after half a second, the object is halfway
        StepWorld(GameTime.StepsPerSecond / 2);
        Assert.Equal(5, target.Position.X, 0.01);

        // skipping the rest moves the object to the end, and reports the end once
        World.Tweens.SkipToEnd(target);
        Assert.Equal(10, target.Position.X);
        Assert.Equal(1, endCount);

        // a tween of a destroyed object doesn't reach its end, even after more than a second
        target.TweenPosition(Vector3.Zero, seconds: 1).OnEnd = () => endCount++;
        target.Destroy();
        StepWorld(70);
        Assert.Equal(1, endCount);
        Assert.Equal(0, World.Tweens.RunningCount);
    }

    [Fact]
    public void Awaited_delay_ends_after_the_matching_number_of_steps()
    {
        var hasEnded = false;
        AwaitOneSecond().Forget();
        StepWorld(GameTime.StepsPerSecond - 1);
        Assert.False(hasEnded);

        // the second ends in the next step; the waiting method may continue one step later
        StepWorld(2);
        Assert.True(hasEnded);

        async Task AwaitOneSecond()
        {
            await Task.Delay(TimeSpan.FromSeconds(1), Clock);
            hasEnded = true;
        }
    }

    /// <summary>A test runner may set its own synchronization context, in which awaiting code would never continue. Using the world must replace it by the
    /// world's context.</summary>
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
        PressF11();
        Assert.True(device.IsFullScreen);
        PressF11();
        Assert.False(device.IsFullScreen);

        void PressF11()
        {
            device.AddInput(new InputEvent(InputKind.KeyDown, default, Key: Key.F11));
            loop.RunFrame();
        }
    }

    [Fact]
    public void Minimised_game_pauses_only_if_PausesWhenMinimised_is_set()
    {
        new SceneObject("thing").Add<CallRecorder>();
        var loop = new GameLoop(World, new HeadlessDevice { IsMinimised = true });

        // the game pauses, although enough time for several steps has passed
        World.PausesWhenMinimised = true;
        Clock.Advance(GameLoop.MaxGameTimePerFrame);
        loop.RunFrame();
        Assert.DoesNotContain("step", recordedCalls);

        // with the other setting, it continues
        World.PausesWhenMinimised = false;
        Clock.Advance(GameLoop.MaxGameTimePerFrame);
        loop.RunFrame();
        Assert.Contains("step", recordedCalls);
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
