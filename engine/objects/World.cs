using System.Diagnostics;

namespace Engine;

/// <summary>A running game with its scenes, time, routines and tweens. Only the thread that created it may use it.</summary>
public sealed partial class World : IDisposable
{
    static World? current;

    readonly ComponentCallbackInvoker onStepInvoker = new(nameof(Component.OnStep), static component => component.OnStep());
    readonly ComponentCallbackInvoker onLateStepInvoker = new(nameof(Component.OnLateStep), static component => component.OnLateStep());

    /// <summary>New components whose <see cref="Component.OnCreated"/> is called at the end of a <see cref="DelayedComponentCreationScope"/>.</summary>
    readonly List<Component> waitingForCreation = [];

    /// <summary>Enabled components whose steps begin in the next game step. An entry becomes null if its component is disabled before.</summary>
    readonly List<Component?> waitingForStart = [];
    readonly Dictionary<Type, object> singletons = [];
    readonly MainThreadContext mainThread;

    /// <summary>The tasks returned by <see cref="Delay"/>, ordered by the <see cref="GameTime.UnscaledSeconds"/> at which they complete.</summary>
    readonly PriorityQueue<TaskCompletionSource, double> delayedTasks = new();

    /// <summary>The task returned by <see cref="WaitForNextStep"/>; null if no code waits for the next step.</summary>
    TaskCompletionSource? nextStepTask;
    string clipboard = "";
    int openCreationScopeCount, startedTaskCount, runningTaskCount;
    bool isEnded;

    /// <summary>Creates a world and makes it the current one. Tests pass their own clock and random seed.</summary>
    public World(TimeProvider? clock = null, int? seed = null)
    {
        current = this;
        Clock = clock ?? TimeProvider.System;
        Random = seed is null ? new Random() : new Random(seed.Value);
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

    /// <summary>Raised in each step before <see cref="Component.OnStep"/> of all components. Input is read here.</summary>
    public event Action? StepBegins;

    /// <summary>Raised in each step after <see cref="Component.OnLateStep"/> of all components. Layouts and cameras are updated here.</summary>
    public event Action? StepEnds;

    /// <summary>Returns the only instance of a class in this world. The first call creates it.</summary>
    public T GetSingleton<T>() where T : class, new()
    {
        mainThread.ThrowIfNotOnMainThread();
        if (singletons.TryGetValue(typeof(T), out var existing))
            return (T)existing;

        var created = new T();
        singletons[typeof(T)] = created;
        return created;
    }

    /// <summary>Returns a task that completes when the next step begins.</summary>
    public Task WaitForNextStep()
    {
        nextStepTask ??= new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        return nextStepTask.Task;
    }

    /// <summary>Returns a task that completes after some seconds of game steps. If the machine is too slow for 60 steps per second, it takes
    /// longer.</summary>
    public Task Delay(float seconds)
    {
        var delayedTask = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        delayedTasks.Enqueue(delayedTask, Time.UnscaledSeconds + seconds);
        return delayedTask.Task;
    }

    /// <summary>The number of tasks on other threads whose results this world still waits for.</summary>
    public int PendingResultCount { get; private set; }

    /// <summary>How many of the <see cref="PendingResultCount"/> tasks are still running.
    /// The others have ended, but their results haven't arrived yet.</summary>
    public int RunningTaskCount => Volatile.Read(ref runningTaskCount);

    /// <summary>Returns a task with the result of work that runs on another thread. The returned task always completes between two game steps. Until then, the
    /// work is counted in <see cref="PendingResultCount"/>.</summary>
    public Task<T> TrackTask<T>(Task<T> work)
    {
        mainThread.ThrowIfNotOnMainThread();

        // the result arrives some time after the end of the work, so each has its own count
        PendingResultCount++;
        Interlocked.Increment(ref runningTaskCount);

        var startOrder = startedTaskCount++;
        var result = new TaskCompletionSource<T>();
        work.ContinueWith(PostResult, CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return result.Task;

        // usually runs on the other thread
        void PostResult(Task<T> endedWork)
        {
            // results that arrive together are passed on in the order in which the tasks were started
            mainThread.PostBetweenGameSteps(executionOrder: startOrder, _ => CompleteReturnedTask(endedWork), state: null);

            // only after the result is posted, because tests wait for this count before they collect the results
            Interlocked.Decrement(ref runningTaskCount);
        }

        void CompleteReturnedTask(Task<T> endedWork)
        {
            PendingResultCount--;
            result.SetFromTask(endedWork);
        }
    }

    /// <summary>Runs one step of game logic, a sixtieth of a second.</summary>
    public void Step()
    {
        mainThread.ThrowIfNotOnMainThread();
        mainThread.RunCallsFromAllThreads();

        Time.BeginStep();
        CompleteDelayedTasks();
        CompleteNextStepTask();

        // continues the methods that have awaited these tasks
        mainThread.RunCallsFromMainThread();

        StepBegins?.Invoke();
        StartNewComponents();
        onStepInvoker.InvokeOnAllComponents(this);
        Routines.RunDue();
        Tweens.Run();
        onLateStepInvoker.InvokeOnAllComponents(this);
        StepEnds?.Invoke();
    }

    /// <summary>Completes each task of <see cref="Delay"/> in the step that is nearest to the end of its delay.</summary>
    void CompleteDelayedTasks()
    {
        var latestEnd = Time.UnscaledSeconds + GameTime.StepSeconds / 2;
        while (delayedTasks.TryPeek(out var delayedTask, out var end) && end <= latestEnd)
        {
            delayedTasks.Dequeue();
            delayedTask.SetResult();
        }
    }

    /// <summary>Completes the task of <see cref="WaitForNextStep"/>. Later calls of that method get a new task.</summary>
    void CompleteNextStepTask()
    {
        var begunStepTask = nextStepTask;
        nextStepTask = null;
        begunStepTask?.SetResult();
    }

    /// <summary>Runs the routines that wait for the end of a frame. Call it after drawing.</summary>
    public void EndFrame() => Routines.RunEndOfFrame();

    /// <summary>Continues all asynchronous methods whose awaited tasks are complete, without running a game step.</summary>
    public void RunContinuations() => mainThread.RunCallsFromAllThreads();

    /// <summary>Runs an action soon on the world's thread, after the code that is running now. Any thread may call this.</summary>
    public void PostToMainThread(Action action) => mainThread.Post(static state => ((Action)state!)(), action);

    /// <summary>Begins to build several components together. <see cref="Component.OnCreated"/> is called for all of them when the returned scope is disposed,
    /// so that each component can already use the others.</summary>
    public DelayedComponentCreationScope DelayComponentCreation()
    {
        openCreationScopeCount++;
        return new DelayedComponentCreationScope(this);
    }

    /// <summary>Ends a scope of <see cref="DelayComponentCreation"/>. If it isn't inside another one, the components that were added meanwhile begin to
    /// work.</summary>
    void EndCreationScope()
    {
        openCreationScopeCount--;
        if (openCreationScopeCount > 0 || waitingForCreation.Count == 0)
            return;

        // copies the list, because the called methods may add further components
        var components = waitingForCreation.ToArray();
        waitingForCreation.Clear();

        // calls OnCreated of all components before OnEnabled of the first
        foreach (var component in components)
        {
            component.WaitsForCreation = false;
            CallOnCreatedOnce(component);
        }

        foreach (var component in components)
            EnableOrDisable(component);
    }

    /// <summary>Makes a component work or stop after it was added, or after the component or its object was switched on or off.</summary>
    internal void UpdateActivity(Component component)
    {
        mainThread.ThrowIfNotOnMainThread();

        // a component stops at once, even while the creation of others is delayed
        if (component.IsWorking && !component.IsActiveAndEnabled)
        {
            EnableOrDisable(component);
            return;
        }

        // EndCreationScope continues with these components
        if (openCreationScopeCount > 0)
        {
            if (!component.WaitsForCreation)
                waitingForCreation.Add(component);
            component.WaitsForCreation = true;
            return;
        }

        CallOnCreatedOnce(component);
        EnableOrDisable(component);
    }

    /// <summary>Calls <see cref="Component.OnCreated"/> when the component's object is active for the first time.</summary>
    void CallOnCreatedOnce(Component component)
    {
        if (component.IsCreated || component.IsDestroyed || !component.Object.IsActiveInHierarchy)
            return;

        component.IsCreated = true;
        CallSafely(component, static one => one.OnCreated());
    }

    /// <summary>Makes a component work if it and its object are switched on, and stops it otherwise. Does nothing if that is already so.</summary>
    void EnableOrDisable(Component component)
    {
        var shouldWork = component.IsCreated && component.IsActiveAndEnabled;
        if (shouldWork == component.IsWorking)
            return;

        if (shouldWork)
            StartWorking(component);
        else
            StopWorking(component);
    }

    void StartWorking(Component component)
    {
        component.IsWorking = true;
        CallSafely(component, static one => one.OnEnabled());

        // OnEnabled may have switched the component off again
        if (!component.IsWorking)
            return;

        if (component.IsStarted)
            AddToStepLists(component);
        else
            waitingForStart.Add(component);
    }

    void StopWorking(Component component)
    {
        component.IsWorking = false;
        RemoveFromStepLists(component);
        Routines.StopAll(component);
        CallSafely(component, static one => one.OnDisabled());
    }

    /// <summary>Stops a component that is being destroyed, and calls its <see cref="Component.OnDestroyed"/>.</summary>
    internal void StopForDestruction(Component component)
    {
        if (component.IsWorking)
            StopWorking(component);
        if (component.IsCreated)
            CallSafely(component, static one => one.OnDestroyed());
    }

    void AddToStepLists(Component component)
    {
        onStepInvoker.Add(component);
        onLateStepInvoker.Add(component);
    }

    void RemoveFromStepLists(Component component)
    {
        // a component that waits for its start isn't in the other lists yet
        var startIndex = waitingForStart.IndexOf(component);
        if (startIndex >= 0)
        {
            // sets the entry to null instead of removing it, because StartNewComponents may be iterating over the list
            waitingForStart[startIndex] = null;
            return;
        }

        onStepInvoker.Remove(component);
        onLateStepInvoker.Remove(component);
    }

    /// <summary>Calls <see cref="Component.OnStarted"/> of the components that were enabled for the first time since the last step. From now on, their
    /// steps run.</summary>
    void StartNewComponents()
    {
        // uses an index instead of foreach, because components that are added meanwhile start in this step too
        for (var index = 0; index < waitingForStart.Count; index++)
        {
            var component = waitingForStart[index];
            if (component is null)
                continue;

            if (!component.IsStarted)
            {
                component.IsStarted = true;
                CallSafely(component, static one => one.OnStarted());
            }

            // OnStarted may have switched the component off, which removes it from the list
            var isStillWaiting = waitingForStart[index] == component;
            if (!isStillWaiting)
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

    /// <summary>True once <see cref="RequestEnd"/> was called, for example because the player leaves the game. The game ends after the current frame.</summary>
    public bool IsEndRequested { get; private set; }

    public void RequestEnd() => IsEndRequested = true;

    /// <summary>Calls <see cref="Component.OnQuit"/> of all enabled components.</summary>
    public void NotifyQuit() => Broadcast(static component => component.OnQuit());

    /// <summary>Calls <see cref="Component.OnFocus"/> of all enabled components, because the window has got or lost the focus.</summary>
    public void SetFocus(bool hasFocus) => Broadcast(component => component.OnFocus(hasFocus));

    /// <summary>Calls <see cref="Component.OnPause"/> of all enabled components, because the window was minimised or restored.</summary>
    public void SetPaused(bool isPaused) => Broadcast(component => component.OnPause(isPaused));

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

        // changes nothing if a newer world is already running on this thread
        if (SynchronizationContext.Current == mainThread)
            SynchronizationContext.SetSynchronizationContext(null);
        if (current == this)
            current = null;
    }

    public readonly struct DelayedComponentCreationScope(World world) : IDisposable
    {
        public void Dispose() => world.EndCreationScope();
    }
}
