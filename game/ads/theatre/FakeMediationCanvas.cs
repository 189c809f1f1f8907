namespace Vantor.Theatre;

/// <summary>
/// The puppet theatre that plays the game's own ads. Ten lights go out during the ten seconds of an ad. After that the player can leave with the reward.
/// </summary>
public sealed partial class FakeMediationCanvas : Component
{
    const int LightCount = 10;
    const float OpeningSeconds = 0.9f, EntrySeconds = 0.7f, TurnSeconds = 0.8f, ClosingSeconds = 0.3f;

    readonly TaskCompletionSource<bool> completion = new();
    readonly Queue<(float Time, Action Action)> scheduledActions = [];
    readonly Listeners listeners = new();

    public SceneObject window = null!, leftFigure = null!, rightFigure = null!, playObject = null!, textPanel = null!, closeButton = null!;
    public SceneObject leftCurtain = null!, rightCurtain = null!;
    public SceneObject[] spectators = [];
    public BoxGraphic[] lights = [];
    public BaseTransition leavePopup = null!;

    PuppetPlay currentPlay = null!;
    bool isFree, isAsking;
    float elapsedSeconds;
    int litLightCount = LightCount;

    /// <summary>A task that ends when the ad is closed. Its result is true if the player watched the ad to its end. An ad between screens also counts as
    /// watched if the player closes it early.</summary>
    public Task<bool> Completion => completion.Task;

    bool CanLeave => litLightCount == 0 || isFree;

    /// <summary>Closes the ad when the game restarts, for example after an error.</summary>
    protected override void OnCreated() => listeners.Add<TriggerLoadScene>(load =>
    {
        if (load.sceneName == GameSceneNames.GameRestart)
            CloseWithoutReward();
    });

    protected override void OnStarted()
    {
        HelperCore.TriggerAudio("theatre_organ");
        // stops drawing the 3D world, which is hardly visible behind the dark overlay
        World.Cameras.SetScreenCovered(this);
        scheduledActions.Enqueue((0.3f, OpenCurtain));
        scheduledActions.Enqueue((1.3f, () => RaiseFigure(leftFigure)));
        scheduledActions.Enqueue((2.1f, () => RaiseFigure(rightFigure)));
        scheduledActions.Enqueue((3, () => RaiseFigure(playObject)));
        scheduledActions.Enqueue((3.6f, () => textPanel.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true)));
        scheduledActions.Enqueue((6.2f, AnimateObject));
        scheduledActions.Enqueue((9.6f, PlayApplause));
    }

    protected override void OnStep()
    {
        if (isAsking)
            return;

        elapsedSeconds += World.Time.UnscaledDeltaSeconds;
        while (scheduledActions.TryPeek(out var next) && next.Time <= elapsedSeconds)
            scheduledActions.Dequeue().Action();
        SwayFigure(leftFigure, 0);
        SwayFigure(rightFigure, 1.7f);
        SwayFigure(playObject, 3.1f);
        if (litLightCount > 0 && elapsedSeconds >= LightCount - litLightCount + 1)
            SwitchOffLight();
    }

    /// <summary>Lets a puppet sway slightly, as if its stick was held by hand.</summary>
    void SwayFigure(SceneObject figure, float phase) => figure.LocalEulerAngles = new(0, 0, 2.4f * MathF.Sin(2.3f * elapsedSeconds + phase));

    void SwitchOffLight()
    {
        lights[--litLightCount].Style = lightOffStyle;
        HelperCore.TriggerAudio("theatre_light");
        if (!CanLeave || closeButton.IsActiveSelf)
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
        switch (currentPlay.ObjectAction)
        {
            case StageObjectAction.Shrinks:
                Scale(0.5f);
                break;
            case StageObjectAction.Grows:
                Scale(1.6f);
                break;
            case StageObjectAction.Triples:
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                {
                    var copy = BuildFigure(playObject.Parent!, currentPlay.ObjectName, ObjectSize * 0.8f);
                    MoveFigure(copy, new(side * ObjectSize * 0.75f, 0));
                }
                break;
            case StageObjectAction.ChangesHands:
                MoveFigure(playObject, new(FigureX * 0.72f, 0));
                scheduledActions.Enqueue((elapsedSeconds + 1.6f, () => MoveFigure(playObject, new(-FigureX * 0.72f, 0))));
                break;
            case StageObjectAction.FliesOff:
                MoveFigure(playObject, new(FigureX, StageHeight));
                break;
            case StageObjectAction.Falls:
                playObject.TweenRotationSwing(new(0, 0, 34), 1.4f);
                Scale(0.85f);
                break;
            case StageObjectAction.Becomes:
                playObject.GetInBranch<Image>()!.Picture = Icons.GetPortrait(currentPlay.NewObjectName);
                playObject.TweenRotationSwing(new(0, 0, 14), 0.6f);
                break;
        }

        foreach (var figure in (ReadOnlySpan<SceneObject>)[leftFigure, rightFigure])
            figure.GetInBranch<UICharacter>()!.FillCharacter(figure == leftFigure ? currentPlay.LeftCharacter : currentPlay.RightCharacter,
                figure == leftFigure ? ExpressionType.SURPRISED : ExpressionType.HAPPY).Forget();

        void Scale(float size) => playObject.TweenScale(new(size), TurnSeconds, Ease.BackOut, unscaled: true);
    }

    static void MoveFigure(SceneObject figure, Vector2 target)
    {
        var rect = figure.Rect!;
        figure.TweenValue(() => rect.AnchoredPosition.X, target.X,
            x => rect.AnchoredPosition = new(x, rect.AnchoredPosition.Y), TurnSeconds, Ease.QuadInOut, unscaled: true);
        figure.TweenValue(() => rect.AnchoredPosition.Y, target.Y,
            y => rect.AnchoredPosition = new(rect.AnchoredPosition.X, y), TurnSeconds, Ease.QuadInOut, unscaled: true);
    }

    void PlayApplause()
    {
        HelperCore.TriggerAudio("theatre_claps");
        foreach (var (index, head) in spectators.Index())
            head.TweenRotationSwing(new(0, 0, index % 2 == 0 ? 9 : -9), 1.2f);
    }

    /// <summary>Closes the ad, or asks for confirmation if the reward would be lost. Called by the close button, the back key and taps beside the ad.</summary>
    public void RequestClose()
    {
        if (isAsking)
            return;

        if (CanLeave)
            CloseTheatre(isWatched: litLightCount == 0 || isFree);
        else
            ShowLeavePopup(true);
    }

    void ShowLeavePopup(bool isOpen)
    {
        isAsking = isOpen;
        leavePopup.DoTween(isOpen);
    }

    void CloseWithoutReward() => CloseTheatre(isWatched: false);

    void CloseTheatre(bool isWatched)
    {
        if (completion.Task.IsCompleted)
            return;

        // the player gets a reward for this ad; lets it appear in the centre of the puppet stage
        if (isWatched && !isFree)
            Send(new TriggerNextRewardScreenPosition(leftCurtain.Parent!.Rect!.WorldBounds.Centre));
        completion.TrySetResult(isWatched);
        World.Cameras.SetScreenCovered(this, false);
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
        World.Cameras.SetScreenCovered(this, false);
        completion.TrySetResult(false);
    }
}
