using System.Diagnostics;

namespace Engine;

/// <summary>Everything that lives in one running game: scenes, time, routines and tweens. One thread steps it.</summary>
public sealed partial class World : IDisposable
{
    static World? current;

    readonly StepList steps = new(nameof(Component.OnStep), static component => component.OnStep());
    readonly StepList lateSteps = new(nameof(Component.OnLateStep), static component => component.OnLateStep());
    readonly List<Component> waiting = [];
    readonly List<Component?> starting = [];
    readonly Dictionary<Type, object> slots = [];
    readonly MainThread mainThread;
    readonly PriorityQueue<TaskCompletionSource, double> alarms = new();
    TaskCompletionSource? nextStep;
    int building, expectations, unfinished;

    /// <summary>Makes a fresh world the current one. Its clock is the system's unless a test hands in its own.</summary>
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
        mainThread = new MainThread(this);
        SynchronizationContext.SetSynchronizationContext(mainThread);
    }

    /// <summary>The world that runs now, for the thread that steps it.</summary>
    public static World Current
    {
        get
        {
            var world = current ?? throw new InvalidOperationException("no world is running");
            world.mainThread.Require();
            return world;
        }
    }

    /// <summary>Whether a world runs: code that may run after its end asks first.</summary>
    public static bool IsRunning => current is { isEnded: false };

    /// <summary>The one source of dates and real time.</summary>
    public TimeProvider Clock { get; }

    /// <summary>The one source of chance, seeded once.</summary>
    public Random Random { get; }

    public GameTime Time { get; }
    public Scenes Scenes { get; }
    public Routines Routines { get; }
    public Tweens Tweens { get; }
    public Assets Assets { get; } = new();
    public Input Input { get; }
    public Ui Ui { get; }

    /// <summary>The window that shows this world; none while it runs without one.</summary>
    public Platform.IWindow? Window { get; set; }

    /// <summary>Time stands while the window is minimised: what runs out now would be lost unseen.</summary>
    public bool RestsMinimised { get; set; }

    /// <summary>What was copied last, here or elsewhere.</summary>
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

    /// <summary>Called in each step before the components: input is read here.</summary>
    public event Action? StepBegins;

    /// <summary>Called after the late step of each step: layouts and cameras settle here.</summary>
    public event Action? StepEnds;

    /// <summary>Something of which each world has one, made at its first use.</summary>
    public T Slot<T>() where T : class, new()
    {
        mainThread.Require();
        if (slots.TryGetValue(typeof(T), out var found))
            return (T)found;
        var made = new T();
        slots[typeof(T)] = made;
        return made;
    }

    /// <summary>Completes once the next step has begun.</summary>
    public Task NextStep() => (nextStep ??= new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously)).Task;

    /// <summary>Completes after so many seconds of steps: on a slow machine what moves meanwhile comes as far as on a fast one.</summary>
    public Task After(float seconds)
    {
        var alarm = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        alarms.Enqueue(alarm, Time.UnscaledNow + seconds);
        return alarm.Task;
    }

    /// <summary>How many tasks of other threads this world still expects.</summary>
    public int Expected { get; private set; }

    /// <summary>On how many of them others still work.</summary>
    public int Unfinished => Volatile.Read(ref unfinished);

    /// <summary>Counts what comes from other threads until it is here: between two steps, also when it is done at once.</summary>
    public Task<T> Expect<T>(Task<T> work)
    {
        mainThread.Require();
        Expected++;
        Interlocked.Increment(ref unfinished);
        var (order, home) = (expectations++, new TaskCompletionSource<T>());
        work.ContinueWith(done =>
        {
            mainThread.Bring(order, _ =>
            {
                Expected--;
                home.SetFromTask(done);
            }, null);
            Interlocked.Decrement(ref unfinished);
        }, CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return home.Task;
    }

    void Ring()
    {
        // half a step later would be one step too late
        while (alarms.TryPeek(out var alarm, out var due) && due <= Time.UnscaledNow + GameTime.StepLength / 2)
        {
            alarms.Dequeue();
            alarm.SetResult();
        }
    }

    /// <summary>Runs one step of game logic, a sixtieth of a second.</summary>
    public void Step()
    {
        mainThread.Require();
        mainThread.RunArrived();
        Time.BeginStep();
        Ring();
        var begun = nextStep;
        nextStep = null;
        begun?.SetResult();
        mainThread.Run();
        StepBegins?.Invoke();
        StartNewComponents();
        steps.Run(this);
        Routines.RunDue();
        Tweens.Run();
        lateSteps.Run(this);
        StepEnds?.Invoke();
    }

    /// <summary>Runs what waits for the end of a frame; the caller has drawn by then.</summary>
    public void EndFrame() => Routines.RunEndOfFrame();

    /// <summary>Continues what tasks have finished meanwhile, without a step.</summary>
    public void RunContinuations() => mainThread.RunArrived();

    public void Post(Action action) => mainThread.Post(static state => ((Action)state!)(), action);

    /// <summary>While the result is held, new components wait to be created until all of them stand.</summary>
    public BuildScope Build()
    {
        building++;
        return new BuildScope(this);
    }

    public readonly struct BuildScope(World world) : IDisposable
    {
        public void Dispose() => world.EndBuild();
    }

    void EndBuild()
    {
        if (--building > 0 || waiting.Count == 0)
            return;
        var batch = waiting.ToArray();
        waiting.Clear();
        foreach (var component in batch)
        {
            component.IsQueued = false;
            Create(component);
        }
        foreach (var component in batch)
            Refresh(component);
    }

    /// <summary>Brings a component's state in line with its own switch and its object's.</summary>
    internal void Begin(Component component)
    {
        mainThread.Require();
        if (component.IsWorking && !component.IsActiveAndEnabled)
        {
            Refresh(component);
            return;
        }
        if (building > 0)
        {
            if (!component.IsQueued)
                waiting.Add(component);
            component.IsQueued = true;
            return;
        }
        Create(component);
        Refresh(component);
    }

    void Create(Component component)
    {
        if (component.IsCreated || component.IsDestroyed || !component.Object.ActiveInHierarchy)
            return;
        component.IsCreated = true;
        Guard(component, static one => one.OnCreated());
    }

    void Refresh(Component component)
    {
        var on = component.IsCreated && component.IsActiveAndEnabled;
        if (on == component.IsWorking)
            return;
        component.IsWorking = on;
        if (on)
        {
            Guard(component, static one => one.OnEnabled());
            if (!component.IsWorking)
                return;
            if (component.IsStarted)
                JoinSteps(component);
            else
                starting.Add(component);
        }
        else
        {
            LeaveSteps(component);
            Routines.StopAll(component);
            Guard(component, static one => one.OnDisabled());
        }
    }

    internal void End(Component component)
    {
        if (component.IsWorking)
        {
            component.IsWorking = false;
            LeaveSteps(component);
            Routines.StopAll(component);
            Guard(component, static one => one.OnDisabled());
        }
        if (component.IsCreated)
            Guard(component, static one => one.OnDestroyed());
    }

    void JoinSteps(Component component)
    {
        steps.Add(component);
        lateSteps.Add(component);
    }

    void LeaveSteps(Component component)
    {
        // emptied and not removed: others may just be starting
        if (starting.IndexOf(component) is var index and >= 0)
        {
            starting[index] = null;
            return;
        }
        steps.Remove(component);
        lateSteps.Remove(component);
    }

    void StartNewComponents()
    {
        // a component that is added while others start, starts in this step too
        for (var index = 0; index < starting.Count; index++)
        {
            if (starting[index] is not { } component)
                continue;
            if (!component.IsStarted)
            {
                component.IsStarted = true;
                Guard(component, static one => one.OnStarted());
            }
            if (starting[index] != component)
                continue;
            starting[index] = null;
            JoinSteps(component);
        }
        starting.Clear();
    }

    /// <summary>Calls a component; what fails is logged with the component's name and goes no further.</summary>
    [DebuggerStepThrough]
    internal void Guard(Component component, Action<Component> call)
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

    /// <summary>The player has asked to leave: whoever runs this world ends it after the frame.</summary>
    public bool IsEndRequested { get; private set; }

    public void RequestEnd() => IsEndRequested = true;

    /// <summary>Tells every component that the game ends.</summary>
    public void Quit() => Broadcast(static component => component.OnQuit());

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
                Guard(component, call);
    }

    /// <summary>Ends all objects and with them all their work.</summary>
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
}
