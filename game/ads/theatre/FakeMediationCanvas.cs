namespace Vantor.Theatre;

/// <summary>
/// The puppet theatre that plays the game's own ads. Ten lights go out during the ten seconds of an ad. After that the player can leave with the reward.
/// </summary>
public sealed partial class FakeMediationCanvas : Component
{
    const int Lights = 10;
    const float OpeningSeconds = 0.9f, EntrySeconds = 0.7f, TurnSeconds = 0.8f, ClosingSeconds = 0.3f;

    readonly TaskCompletionSource<bool> ended = new();
    readonly Queue<(float Time, Action Action)> script = [];
    readonly Listeners listeners = new();

    public SceneObject window = null!, left = null!, right = null!, playObject = null!, textPanel = null!, closeButton = null!;
    public SceneObject leftCurtain = null!, rightCurtain = null!;
    public SceneObject[] spectators = [];
    public BoxGraphic[] lights = [];
    public BaseTransition leavePopup = null!;

    TheatrePlay play = null!;
    bool isFree, isAsking;
    float seconds;
    int lightsOn = Lights;

    /// <summary>A task that ends when the ad is closed. Its result is true if the player watched the ad to its end.</summary>
    public Task<bool> Ended => ended.Task;

    bool CanLeave => lightsOn == 0 || isFree;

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
        World.Cameras.SetCovered(this);
        script.Enqueue((0.3f, OpenCurtain));
        script.Enqueue((1.3f, () => RaiseFigure(left)));
        script.Enqueue((2.1f, () => RaiseFigure(right)));
        script.Enqueue((3, () => RaiseFigure(playObject)));
        script.Enqueue((3.6f, () => textPanel.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true)));
        script.Enqueue((6.2f, AnimateObject));
        script.Enqueue((9.6f, Applaud));
    }

    protected override void OnStep()
    {
        if (isAsking)
            return;
        seconds += World.Time.UnscaledDelta;
        while (script.TryPeek(out var next) && next.Time <= seconds)
            script.Dequeue().Action();
        Sway(left, 0);
        Sway(right, 1.7f);
        Sway(playObject, 3.1f);
        if (lightsOn > 0 && seconds >= Lights - lightsOn + 1)
            PutOutLight();
    }

    /// <summary>Lets a puppet sway slightly, as if its stick was held by hand.</summary>
    void Sway(SceneObject figure, float phase) => figure.LocalAngles = new(0, 0, 2.4f * MathF.Sin(2.3f * seconds + phase));

    void PutOutLight()
    {
        lights[--lightsOn].Style = lightOut;
        HelperCore.TriggerAudio("theatre_light");
        if (!CanLeave || closeButton.ActiveSelf)
            return;
        closeButton.SetActive(true);
        closeButton.LocalScale = new(0.3f);
        closeButton.TweenScale(Vector3.One, 0.3f, Ease.BackOut, unscaled: true);
    }

    void OpenCurtain()
    {
        foreach (var curtain in (ReadOnlySpan<SceneObject>)[leftCurtain, rightCurtain])
            curtain.TweenScale(new(OpenCurtainWidth, 1, 1), OpeningSeconds, Ease.QuadInOut, unscaled: true);
    }

    void RaiseFigure(SceneObject figure)
    {
        HelperCore.TriggerAudio("theatre_stick");
        var rect = figure.Rect!;
        figure.TweenValue(() => rect.AnchoredPosition.Y, 0,
            y => rect.AnchoredPosition = new(rect.AnchoredPosition.X, y), EntrySeconds, Ease.BackOut, unscaled: true);
    }

    void AnimateObject()
    {
        HelperCore.TriggerAudio("theatre_turn");
        switch (play.Turn)
        {
            case PlayTurn.Shrinks:
                Scale(0.5f);
                break;
            case PlayTurn.Grows:
                Scale(1.6f);
                break;
            case PlayTurn.Triples:
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                {
                    var copy = BuildFigure(playObject.Parent!, play.ObjectName, ThingSize * 0.8f);
                    Move(copy, new(side * ThingSize * 0.75f, 0));
                }
                break;
            case PlayTurn.ChangesHands:
                Move(playObject, new(FigureX * 0.72f, 0));
                script.Enqueue((seconds + 1.6f, () => Move(playObject, new(-FigureX * 0.72f, 0))));
                break;
            case PlayTurn.FliesOff:
                Move(playObject, new(FigureX, StageHeight));
                break;
            case PlayTurn.Falls:
                playObject.TweenPunch(new(0, 0, 34), 1.4f);
                Scale(0.85f);
                break;
            case PlayTurn.Becomes:
                playObject.GetInBranch<Image>()!.Picture = Icons.Portrait(play.NewObjectName);
                playObject.TweenPunch(new(0, 0, 14), 0.6f);
                break;
        }
        foreach (var figure in (ReadOnlySpan<SceneObject>)[left, right])
            figure.GetInBranch<UICharacter>()!.FillCharacter(figure == left ? play.Left : play.Right,
                figure == left ? ExpressionType.SURPRISED : ExpressionType.HAPPY).Forget();

        void Scale(float size) => playObject.TweenScale(new(size), TurnSeconds, Ease.BackOut, unscaled: true);
    }

    static void Move(SceneObject figure, Vector2 target)
    {
        var rect = figure.Rect!;
        figure.TweenValue(() => rect.AnchoredPosition.X, target.X,
            x => rect.AnchoredPosition = new(x, rect.AnchoredPosition.Y), TurnSeconds, Ease.QuadInOut, unscaled: true);
        figure.TweenValue(() => rect.AnchoredPosition.Y, target.Y,
            y => rect.AnchoredPosition = new(rect.AnchoredPosition.X, y), TurnSeconds, Ease.QuadInOut, unscaled: true);
    }

    void Applaud()
    {
        HelperCore.TriggerAudio("theatre_claps");
        foreach (var (index, head) in spectators.Index())
            head.TweenPunch(new(0, 0, index % 2 == 0 ? 9 : -9), 1.2f);
    }

    /// <summary>
    /// Closes the ad, or asks for confirmation if the reward would be lost. Called by the close button, the back key and taps beside the stage.
    /// </summary>
    public void Leave()
    {
        if (isAsking)
            return;
        if (CanLeave)
            End(isWatched: lightsOn == 0 || isFree);
        else
            ShowLeavePopup(true);
    }

    void ShowLeavePopup(bool isOpen)
    {
        isAsking = isOpen;
        leavePopup.DoTween(isOpen);
    }

    void LeaveEarly() => End(isWatched: false);

    void End(bool isWatched)
    {
        if (ended.Task.IsCompleted)
            return;
        // lets the reward fly from the centre of the stage
        if (isWatched && !isFree)
            Send(new TriggerNextRewardStartPosition(leftCurtain.Parent!.Rect!.WorldBounds.Centre));
        ended.TrySetResult(isWatched);
        World.Cameras.SetCovered(this, false);
        window.GetInBranch<CanvasGroup>()?.CatchesTouches = false;
        window.TweenScale(new(0.9f), ClosingSeconds, Ease.QuadOut, unscaled: true);
        StartRoutine(DestroyAfterClosing());

        IEnumerator DestroyAfterClosing()
        {
            yield return new WaitRealSeconds(ClosingSeconds);
            Object.Destroy();
        }
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        World.Cameras.SetCovered(this, false);
        ended.TrySetResult(false);
    }
}
