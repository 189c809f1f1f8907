using System.Diagnostics;

namespace Engine;

/// <summary>A running game with its scenes, time, routines and tweens. Only the thread that created it may use it.</summary>
public sealed partial class World : IDisposable
{
    static World? current;

    readonly ComponentCallbackInvoker steps = new(nameof(Component.OnStep), static component => component.OnStep());
    readonly ComponentCallbackInvoker lateSteps = new(nameof(Component.OnLateStep), static component => component.OnLateStep());
    readonly List<Component> waitingForCreation = [];
    readonly List<Component?> waitingForStart = [];
    readonly Dictionary<Type, object> singletons = [];
    readonly MainThreadContext mainThread;
    readonly PriorityQueue<TaskCompletionSource, double> delayedTasks = new();
    TaskCompletionSource? nextStep;
    int buildDepth, nextTaskNumber, runningTaskCount;

    /// <summary>Creates a world and makes it the current one. Tests pass their own clock and random seed.</summary>
    public World(TimeProvider? clock = null, int? seed = null)
    {
        current = this;
        Clock = clock ?? TimeProvider.System;
        Random = seed is { } number ? new Random(number) : new Random();
        Time = new GameTime(Clock);
        Scenes = new Scenes(this);
        Routines = new Routines();
        Tweens = new Tweens(this);
        Input = new Input(this);
        Ui = new Ui(this);
        mainThread = new MainThreadContext(this);
        SynchronizationContext.SetSynchronizationContext(mainThread);
    }

    /// <summary>The running world. Throws if there is none, or if it is called from another thread than the world's own.</summary>
    public static World Current
    {
        get
        {
            var world = current ?? throw new InvalidOperationException("no world is running");
            world.mainThread.ThrowIfNotOnMainThread();
            return world;
        }
    }

    /// <summary>True while a world runs. Code that may run after the end of the game checks this first.</summary>
    public static bool IsRunning => current is { isEnded: false };

    /// <summary>The source of all dates and real times in the game.</summary>
    public TimeProvider Clock { get; }

    /// <summary>The source of all random numbers in the game.</summary>
    public Random Random { get; }

    public GameTime Time { get; }
    public Scenes Scenes { get; }
    public Routines Routines { get; }
    public Tweens Tweens { get; }
    public Assets Assets { get; } = new();
    public Input Input { get; }
    public Ui Ui { get; }

    /// <summary>The window that shows this world; null if it runs without one.</summary>
    public Platform.IWindow? Window { get; set; }

    /// <summary>True if game time stops while the window is minimised, so that the player misses nothing, for example during an auction.</summary>
    public bool PausesWhenMinimised { get; set; }

    /// <summary>The text on the system's clipboard. Without a window, the text that was last copied in the game.</summary>
    public string Clipboard
    {
        get => Window?.Clipboard ?? clipboard;
        set
        {
            clipboard = value;
            Window?.Clipboard = value;
        }
    }

    string clipboard = "";

    /// <summary>Raised in each step before <see cref="Component.OnStep"/> of all components. Input is read here.</summary>
    public event Action? StepBegins;

    /// <summary>Raised in each step after <see cref="Component.OnLateStep"/> of all components. Layouts and cameras are updated here.</summary>
    public event Action? StepEnds;

    /// <summary>Returns the only instance of a class in this world. The first call creates it.</summary>
    public T GetSingleton<T>() where T : class, new()
    {
        mainThread.ThrowIfNotOnMainThread();
        if (singletons.TryGetValue(typeof(T), out var found))
            return (T)found;

        var made = new T();
        singletons[typeof(T)] = made;
        return made;
    }

    /// <summary>Returns a task that completes when the next step begins.</summary>
    public Task WaitForNextStep() => (nextStep ??= new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously)).Task;

    /// <summary>Returns a task that completes after some seconds of game steps. If the machine is too slow for 60 steps per second, it takes
    /// longer.</summary>
    public Task Delay(float seconds)
    {
        var alarm = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        delayedTasks.Enqueue(alarm, Time.UnscaledSeconds + seconds);
        return alarm.Task;
    }

    /// <summary>The number of tasks on other threads whose results this world still waits for.</summary>
    public int TrackedTaskCount { get; private set; }

    /// <summary>How many of the <see cref="TrackedTaskCount"/> tasks are still running.</summary>
    public int RunningTaskCount => Volatile.Read(ref runningTaskCount);

    /// <summary>Returns a task with the result of work that runs on another thread. The returned task always completes between two game steps. Until then, the
    /// work is counted in <see cref="TrackedTaskCount"/>.</summary>
    public Task<T> TrackTask<T>(Task<T> work)
    {
        mainThread.ThrowIfNotOnMainThread();
        TrackedTaskCount++;
        Interlocked.Increment(ref runningTaskCount);
        var order = nextTaskNumber++;
        var result = new TaskCompletionSource<T>();
        work.ContinueWith(done =>
        {
            mainThread.PostBetweenGameSteps(order, _ =>
            {
                TrackedTaskCount--;
                result.SetFromTask(done);
            }, null);
            Interlocked.Decrement(ref runningTaskCount);
        }, CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return result.Task;
    }

    void CompleteDelayedTasks()
    {
        // completes each delayed task in the step that is nearest to the end of its delay
        while (delayedTasks.TryPeek(out var alarm, out var due) && due <= Time.UnscaledSeconds + GameTime.StepSeconds / 2)
        {
            delayedTasks.Dequeue();
            alarm.SetResult();
        }
    }

    /// <summary>Runs one step of game logic, a sixtieth of a second.</summary>
    public void Step()
    {
        mainThread.ThrowIfNotOnMainThread();
        mainThread.RunAllCalls();
        Time.BeginStep();
        CompleteDelayedTasks();
        var begun = nextStep;
        nextStep = null;
        begun?.SetResult();
        mainThread.RunDueCalls();
        StepBegins?.Invoke();
        StartNewComponents();
        steps.InvokeOnAllComponents(this);
        Routines.RunDue();
        Tweens.Run();
        lateSteps.InvokeOnAllComponents(this);
        StepEnds?.Invoke();
    }

    /// <summary>Runs the routines that wait for the end of a frame. Call it after drawing.</summary>
    public void EndFrame() => Routines.RunEndOfFrame();

    /// <summary>Continues all asynchronous methods whose awaited tasks are complete, without running a game step.</summary>
    public void RunContinuations() => mainThread.RunAllCalls();

    public void PostToMainThread(Action action) => mainThread.Post(static state => ((Action)state!)(), action);

    /// <summary>Begins to build several components together. <see cref="Component.OnCreated"/> is called for all of them when the returned scope is disposed,
    /// so that each component can already use the others.</summary>
    public DelayedComponentCreationScope DelayComponentCreation()
    {
        buildDepth++;
        return new DelayedComponentCreationScope(this);
    }

    void CreateDelayedComponents()
    {
        if (--buildDepth > 0 || waitingForCreation.Count == 0)
            return;

        var batch = waitingForCreation.ToArray();
        waitingForCreation.Clear();
        foreach (var component in batch)
        {
            component.WaitsForCreation = false;
            CreateComponent(component);
        }

        foreach (var component in batch)
            RefreshComponent(component);
    }

    /// <summary>Starts or stops a component after the component or its object was switched on or off.</summary>
    internal void UpdateActivity(Component component)
    {
        mainThread.ThrowIfNotOnMainThread();
        if (component.IsWorking && !component.IsActiveAndEnabled)
        {
            RefreshComponent(component);
            return;
        }

        if (buildDepth > 0)
        {
            if (!component.WaitsForCreation)
                waitingForCreation.Add(component);
            component.WaitsForCreation = true;
            return;
        }

        CreateComponent(component);
        RefreshComponent(component);
    }

    void CreateComponent(Component component)
    {
        if (component.IsCreated || component.IsDestroyed || !component.Object.IsActiveInHierarchy)
            return;
        component.IsCreated = true;
        CallSafely(component, static one => one.OnCreated());
    }

    void RefreshComponent(Component component)
    {
        var shouldWork = component.IsCreated && component.IsActiveAndEnabled;
        if (shouldWork == component.IsWorking)
            return;

        component.IsWorking = shouldWork;
        if (shouldWork)
        {
            CallSafely(component, static one => one.OnEnabled());
            if (!component.IsWorking)
                return;

            if (component.IsStarted)
                AddToStepLists(component);
            else
                waitingForStart.Add(component);
        }
        else
        {
            RemoveFromStepLists(component);
            Routines.StopAll(component);
            CallSafely(component, static one => one.OnDisabled());
        }
    }

    internal void End(Component component)
    {
        if (component.IsWorking)
        {
            component.IsWorking = false;
            RemoveFromStepLists(component);
            Routines.StopAll(component);
            CallSafely(component, static one => one.OnDisabled());
        }

        if (component.IsCreated)
            CallSafely(component, static one => one.OnDestroyed());
    }

    void AddToStepLists(Component component)
    {
        steps.Add(component);
        lateSteps.Add(component);
    }

    void RemoveFromStepLists(Component component)
    {
        // sets the entry to null instead of removing it, because StartNewComponents may be iterating over the list
        if (waitingForStart.IndexOf(component) is var index and >= 0)
        {
            waitingForStart[index] = null;
            return;
        }

        steps.Remove(component);
        lateSteps.Remove(component);
    }

    void StartNewComponents()
    {
        // uses an index instead of foreach, because components that are added meanwhile start in this step too
        for (var index = 0; index < waitingForStart.Count; index++)
        {
            if (waitingForStart[index] is not { } component)
                continue;
            if (!component.IsStarted)
            {
                component.IsStarted = true;
                CallSafely(component, static one => one.OnStarted());
            }

            if (waitingForStart[index] != component)
                continue;
            waitingForStart[index] = null;
            AddToStepLists(component);
        }

        waitingForStart.Clear();
    }

    /// <summary>Calls a component's method. If it throws, the error is logged with the component's name, and the game continues.</summary>
    [DebuggerStepThrough]
    internal void CallSafely(Component component, Action<Component> call)
    {
        try
        {
            call(component);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, component.ToString());
        }
    }

    bool isEnded;

    /// <summary>True once <see cref="RequestEnd"/> was called, for example because the player leaves the game. The game ends after the current frame.</summary>
    public bool IsEndRequested { get; private set; }

    public void RequestEnd() => IsEndRequested = true;

    /// <summary>Calls <see cref="Component.OnQuit"/> of all enabled components.</summary>
    public void NotifyQuit() => Broadcast(static component => component.OnQuit());

    public void SetFocus(bool hasFocus) => Broadcast(hasFocus
        ? static component => component.OnFocus(true)
        : static component => component.OnFocus(false));

    public void SetPaused(bool isPaused) => Broadcast(isPaused
        ? static component => component.OnPause(true)
        : static component => component.OnPause(false));

    void Broadcast(Action<Component> call)
    {
        foreach (var component in Scenes.FindAll<Component>())
            if (component.IsWorking)
                CallSafely(component, call);
    }

    /// <summary>Destroys all objects and ends this world.</summary>
    public void Dispose()
    {
        if (isEnded)
            return;

        Scenes.DestroyAll();
        isEnded = true;
        if (SynchronizationContext.Current == mainThread)
            SynchronizationContext.SetSynchronizationContext(null);
        if (current == this)
            current = null;
    }

    public readonly struct DelayedComponentCreationScope(World world) : IDisposable
    {
        public void Dispose() => world.CreateDelayedComponents();
    }
}
