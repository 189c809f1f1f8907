namespace Vantor.Theatre;

/// <summary>
/// The puppet theatre that plays the game's own ads. Ten lights go out during the ten seconds of an ad. After that the player can leave with the reward.
/// </summary>
public sealed partial class FakeMediationCanvas : Component
{
    const int Lights = 10;
    const float OpeningSeconds = 0.9f, EntrySeconds = 0.7f, TurnSeconds = 0.8f, ClosingSeconds = 0.3f;

    readonly TaskCompletionSource<bool> ended = new();
    readonly Queue<(float At, Action Happens)> script = [];
    readonly Listeners listeners = new();

    public SceneObject window = null!, left = null!, right = null!, thing = null!, paper = null!, wayOut = null!;
    public SceneObject leftCurtain = null!, rightCurtain = null!;
    public SceneObject[] heads = [];
    public Shape[] lights = [];
    public BaseTransition question = null!;

    Play play = null!;
    bool isFree, isAsking;
    float seconds;
    int burning = Lights;

    /// <summary>Completes when the ad is closed. True if the player watched it to its end.</summary>
    public Task<bool> Ended => ended.Task;

    bool MayLeave => burning == 0 || isFree;

    /// <summary>Closes the ad when the game restarts, for example after an error.</summary>
    protected override void OnCreated() => listeners.Add<TriggerLoadScene>(load =>
    {
        if (load.sceneName == GameScenes.Reset)
            LeaveEarly();
    });

    protected override void OnStarted()
    {
        HelperCore.TriggerAudio("theatre_organ");
        // stops drawing the 3D world, which is hardly visible behind the dark overlay
        World.Cameras.Cover(this);
        script.Enqueue((0.3f, OpenCurtain));
        script.Enqueue((1.3f, () => Enter(left)));
        script.Enqueue((2.1f, () => Enter(right)));
        script.Enqueue((3, () => Enter(thing)));
        script.Enqueue((3.6f, () => paper.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true)));
        script.Enqueue((6.2f, TakeTurn));
        script.Enqueue((9.6f, Applaud));
    }

    protected override void OnStep()
    {
        if (isAsking)
            return;
        seconds += World.Time.UnscaledDelta;
        while (script.TryPeek(out var next) && next.At <= seconds)
            script.Dequeue().Happens();
        Sway(left, 0);
        Sway(right, 1.7f);
        Sway(thing, 3.1f);
        if (burning > 0 && seconds >= Lights - burning + 1)
            PutOutLight();
    }

    /// <summary>Lets a figure sway slightly, as if somebody held its stick.</summary>
    void Sway(SceneObject figure, float shift) => figure.LocalAngles = new(0, 0, 2.4f * MathF.Sin(2.3f * seconds + shift));

    void PutOutLight()
    {
        lights[--burning].Style = lightOut;
        HelperCore.TriggerAudio("theatre_light");
        if (!MayLeave || wayOut.ActiveSelf)
            return;
        wayOut.SetActive(true);
        wayOut.LocalScale = new(0.3f);
        wayOut.TweenScale(Vector3.One, 0.3f, Ease.BackOut, unscaled: true);
    }

    void OpenCurtain()
    {
        foreach (var curtain in (ReadOnlySpan<SceneObject>)[leftCurtain, rightCurtain])
            curtain.TweenScale(new(CurtainRest, 1, 1), OpeningSeconds, Ease.QuadInOut, unscaled: true);
    }

    void Enter(SceneObject figure)
    {
        HelperCore.TriggerAudio("theatre_stick");
        var place = figure.Rect!;
        figure.TweenValue(() => place.AnchoredPosition.Y, 0, y => place.AnchoredPosition = new(place.AnchoredPosition.X, y), EntrySeconds, Ease.BackOut, unscaled: true);
    }

    void TakeTurn()
    {
        HelperCore.TriggerAudio("theatre_turn");
        switch (play.Turn)
        {
            case Turn.Shrinks:
                Scale(0.5f);
                break;
            case Turn.Grows:
                Scale(1.6f);
                break;
            case Turn.Triples:
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                {
                    var copy = HoldUp(thing.Parent!, play.Thing, ThingSize * 0.8f);
                    Move(copy, new(side * ThingSize * 0.75f, 0));
                }
                break;
            case Turn.ChangesHands:
                Move(thing, new(FigureX * 0.72f, 0));
                script.Enqueue((seconds + 1.6f, () => Move(thing, new(-FigureX * 0.72f, 0))));
                break;
            case Turn.FliesOff:
                Move(thing, new(FigureX, StageHeight));
                break;
            case Turn.Falls:
                thing.TweenPunch(new(0, 0, 34), 1.4f);
                Scale(0.85f);
                break;
            case Turn.Becomes:
                thing.GetInBranch<Image>()!.Picture = Icons.Portrait(play.After);
                thing.TweenPunch(new(0, 0, 14), 0.6f);
                break;
        }
        foreach (var figure in (ReadOnlySpan<SceneObject>)[left, right])
            figure.GetInBranch<UICharacter>()!.FillCharacter(figure == left ? play.Left : play.Right, figure == left ? ExpressionType.SURPRISED : ExpressionType.HAPPY).Forget();

        void Scale(float size) => thing.TweenScale(new(size), TurnSeconds, Ease.BackOut, unscaled: true);
    }

    static void Move(SceneObject figure, Vector2 to)
    {
        var place = figure.Rect!;
        figure.TweenValue(() => place.AnchoredPosition.X, to.X, x => place.AnchoredPosition = new(x, place.AnchoredPosition.Y), TurnSeconds, Ease.QuadInOut, unscaled: true);
        figure.TweenValue(() => place.AnchoredPosition.Y, to.Y, y => place.AnchoredPosition = new(place.AnchoredPosition.X, y), TurnSeconds, Ease.QuadInOut, unscaled: true);
    }

    void Applaud()
    {
        HelperCore.TriggerAudio("theatre_claps");
        foreach (var (index, head) in heads.Index())
            head.TweenPunch(new(0, 0, index % 2 == 0 ? 9 : -9), 1.2f);
    }

    /// <summary>
    /// Closes the ad, or asks for confirmation if the reward would be lost. Called by the close button, the back key and taps beside the stage.
    /// </summary>
    public void Leave()
    {
        if (isAsking)
            return;
        if (MayLeave)
            End(isWatched: burning == 0 || isFree);
        else
            Ask(true);
    }

    void Ask(bool isOpen)
    {
        isAsking = isOpen;
        question.DoTween(isOpen);
    }

    void LeaveEarly() => End(isWatched: false);

    void End(bool isWatched)
    {
        if (ended.Task.IsCompleted)
            return;
        // the reward flies from the centre of the stage
        if (isWatched && !isFree)
            Send(new TriggerNextGainsFrom(leftCurtain.Parent!.Rect!.World.Centre));
        ended.TrySetResult(isWatched);
        World.Cameras.Cover(this, false);
        window.GetInBranch<CanvasGroup>()?.BlocksRays = false;
        window.TweenScale(new(0.9f), ClosingSeconds, Ease.QuadOut, unscaled: true);
        StartRoutine(Fold());

        IEnumerator Fold()
        {
            yield return new WaitRealSeconds(ClosingSeconds);
            Object.Destroy();
        }
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        World.Cameras.Cover(this, false);
        ended.TrySetResult(false);
    }
}
