namespace Vantor.Theatre;

/// <summary>
/// The puppet theatre that plays the game's own ads. Ten lights go out during the ten seconds of an ad. After that the player can leave with the reward.
/// </summary>
public sealed partial class FakeMediationCanvas : Component
{
    const int LightCount = 10;
    const float FadeInSeconds = 0.25f, RiseSeconds = 0.4f, OpeningSeconds = 0.9f, EntrySeconds = 0.7f, TurnSeconds = 0.8f,
        ClosingSeconds = 0.4f;

    readonly TaskCompletionSource<bool> completion = new();

    /// <summary>What will still happen in the play, ordered by the seconds from its start.</summary>
    readonly PriorityQueue<Action, float> scheduledActions = new();
    readonly Listeners listeners = new();

    public SceneObject window = null!, leftFigure = null!, rightFigure = null!, playObject = null!, textPanel = null!, closeButton = null!;
    public SceneObject leftCurtain = null!, rightCurtain = null!;
    public SceneObject[] spectators = [];
    public BoxGraphic[] lights = [];
    public BaseTransition leavePopup = null!;

    /// <summary>Contains the theatre and the spectators.</summary>
    SceneObject hall = null!;

    /// <summary>The dark background that covers the game.</summary>
    SceneObject background = null!;

    PuppetPlay currentPlay = null!;

    /// <summary>False for an ad between screens, which the player can close at any time.</summary>
    bool hasReward;

    /// <summary>True while a popup asks whether the player really wants to leave. The play then stands still.</summary>
    bool isLeavePopupOpen;
    float elapsedSeconds;
    int litLightCount = LightCount;

    /// <summary>A task that ends when the ad is closed. Its result is true if the player watched the ad to its end. An ad between screens also counts as
    /// watched if the player closes it early.</summary>
    public Task<bool> Completion => completion.Task;

    bool CanCloseWithoutLosingReward => !hasReward || litLightCount == 0;

    protected override void OnCreated() => listeners.Add<TriggerLoadScene>(CloseIfGameRestarts);

    /// <summary>Closes the ad when the game restarts, for example after an error.</summary>
    void CloseIfGameRestarts(TriggerLoadScene load)
    {
        if (load.sceneName == GameSceneNames.GameRestart)
            CloseWithoutReward();
    }

    /// <summary>Starts a short play, which the player watches instead of an ad.</summary>
    protected override void OnStarted()
    {
        HelperCore.TriggerAudio("theatre_organ");

        // when the background has faded in, stops drawing the 3D world, which is hardly visible behind the dark overlay
        scheduledActions.Enqueue(() => World.Cameras.SetScreenCovered(this), FadeInSeconds);

        // the course of the play, with the seconds from its start
        scheduledActions.Enqueue(OpenCurtain, 0.3f);
        scheduledActions.Enqueue(() => RaiseFigure(leftFigure), 1.3f);
        scheduledActions.Enqueue(() => RaiseFigure(rightFigure), 2.1f);
        scheduledActions.Enqueue(() => RaiseFigure(playObject), 3);
        scheduledActions.Enqueue(() => textPanel.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true), 3.6f);
        scheduledActions.Enqueue(AnimateObject, 6.2f);
        scheduledActions.Enqueue(PlayApplause, 9.6f);
    }

    /// <summary>Darkens the game, while the theatre rises from below the screen. The theatre doesn't fade, because the city would be visible through it.</summary>
    void Appear()
    {
        background.CrossFadeAlpha(0, duration: 0, ignoreTimeScale: true);
        background.CrossFadeAlpha(1, FadeInSeconds, ignoreTimeScale: true);
        MoveTheatre(hiddenFraction: 1);
        this.TweenValue(static () => 1, to: 0, MoveTheatre, RiseSeconds, unscaled: true);
    }

    /// <param name="hiddenFraction">0 if the theatre is completely visible, 1 if it is just below the screen.</param>
    void MoveTheatre(float hiddenFraction) => window.Rect!.AnchoredPosition = new(0, -hiddenFraction * Rect.Size.Y);

    protected override void OnStep()
    {
        if (isLeavePopupOpen)
            return;

        elapsedSeconds += World.Time.UnscaledDeltaSeconds;
        while (scheduledActions.TryPeek(out var action, out var time) && time <= elapsedSeconds)
        {
            scheduledActions.Dequeue();
            action();
        }

        SwayFigure(leftFigure, phase: 0);
        SwayFigure(rightFigure, phase: 1.7f);
        SwayFigure(playObject, phase: 3.1f);

        // one light goes out in each second
        var darkLightCount = LightCount - litLightCount;
        var isNextLightDue = elapsedSeconds >= darkLightCount + 1;
        if (isNextLightDue && litLightCount > 0)
            SwitchOffLight();
    }

    /// <summary>Keeps the hall fitted to the screen, because the player may resize the window during the ad.</summary>
    protected override void OnLateStep() => FitHallToScreen();

    /// <summary>Lets a puppet sway slightly, as if its stick was held by hand.</summary>
    /// <param name="phase">Differs between the puppets, so that they don't sway in the same rhythm.</param>
    void SwayFigure(SceneObject figure, float phase) => figure.LocalEulerAngles = new(0, 0, 2.4f * MathF.Sin(2.3f * elapsedSeconds + phase));

    /// <summary>Switches off the next light, from right to left. When all lights are off, shows the button that takes the reward.</summary>
    void SwitchOffLight()
    {
        litLightCount--;
        lights[litLightCount].Style = lightOffStyle;
        HelperCore.TriggerAudio("theatre_light");

        if (hasReward && litLightCount == 0)
        {
            closeButton.SetActive(true);
            closeButton.LocalScale = new(0.3f);
            closeButton.TweenScale(Vector3.One, 0.3f, Ease.BackOut, unscaled: true);
        }
    }

    void OpenCurtain()
    {
        var openScale = new Vector3(OpenCurtainWidth, 1, 1);
        leftCurtain.TweenScale(openScale, OpeningSeconds, Ease.QuadInOut, unscaled: true);
        rightCurtain.TweenScale(openScale, OpeningSeconds, Ease.QuadInOut, unscaled: true);
    }

    /// <summary>Lifts a puppet from below the stage.</summary>
    void RaiseFigure(SceneObject figure)
    {
        HelperCore.TriggerAudio("theatre_stick");
        var rect = figure.Rect!;
        figure.TweenValue(() => rect.AnchoredPosition.Y, 0,
            y => rect.AnchoredPosition = new(rect.AnchoredPosition.X, y), EntrySeconds, Ease.BackOut, unscaled: true);
    }

    /// <summary>Lets the play's surprise happen: the object changes, and both characters react.</summary>
    void AnimateObject()
    {
        HelperCore.TriggerAudio("theatre_turn");
        PlayObjectAction();
        leftFigure.GetInBranch<UICharacter>()!.FillCharacter(currentPlay.LeftCharacter, ExpressionType.SURPRISED).Forget();
        rightFigure.GetInBranch<UICharacter>()!.FillCharacter(currentPlay.RightCharacter, ExpressionType.HAPPY).Forget();
    }

    void PlayObjectAction()
    {
        switch (currentPlay.ObjectAction)
        {
            case StageObjectAction.Shrinks:
                ScaleObject(0.5f);
                break;
            case StageObjectAction.Grows:
                ScaleObject(1.6f);
                break;
            case StageObjectAction.Triples:
                AddCopyOfObject(-ObjectSize * 0.75f);
                AddCopyOfObject(ObjectSize * 0.75f);
                break;
            case StageObjectAction.ChangesHands:
                // first to the right character, then to the left one
                MoveFigure(playObject, new(FigureX * 0.72f, 0));
                scheduledActions.Enqueue(() => MoveFigure(playObject, new(-FigureX * 0.72f, 0)), elapsedSeconds + 1.6f);
                break;
            case StageObjectAction.FliesOff:
                MoveFigure(playObject, new(FigureX, StageHeight));
                break;
            case StageObjectAction.Falls:
                playObject.TweenRotationSwing(new(0, 0, 34), 1.4f);
                ScaleObject(0.85f);
                break;
            case StageObjectAction.Becomes:
                playObject.GetInBranch<Image>()!.Picture = Icons.GetModelPicture(currentPlay.NewObjectName);
                playObject.TweenRotationSwing(new(0, 0, 14), 0.6f);
                break;
        }
    }

    void ScaleObject(float scale) => playObject.TweenScale(new(scale), TurnSeconds, Ease.BackOut, unscaled: true);

    /// <summary>Adds a smaller copy of the play's object, which rises from below the stage.</summary>
    void AddCopyOfObject(float x)
    {
        var copy = BuildObjectPuppet(playObject.Parent!, currentPlay.ObjectName, ObjectSize * 0.8f);
        MoveFigure(copy, new(x, 0));
    }

    /// <summary>Moves a puppet to a position, relative to the middle of the stage's lower edge.</summary>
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
        for (var seat = 0; seat < spectators.Length; seat++)
        {
            // neighbours sway in opposite directions
            var angle = seat % 2 == 0 ? 9 : -9;
            spectators[seat].TweenRotationSwing(new(0, 0, angle), 1.2f);
        }
    }

    /// <summary>Closes the ad, or asks for confirmation if the reward would be lost. Called by the close button, the back key and taps beside the ad.</summary>
    public void RequestClose()
    {
        if (isLeavePopupOpen)
            return;

        // an ad without a reward counts as watched even if the player closes it early
        if (CanCloseWithoutLosingReward)
            CloseTheatre(isWatched: true);
        else
            SetLeavePopupOpen(isOpen: true);
    }

    void ContinuePlay() => SetLeavePopupOpen(isOpen: false);

    void SetLeavePopupOpen(bool isOpen)
    {
        isLeavePopupOpen = isOpen;
        leavePopup.DoTween(isOpen);
    }

    void CloseWithoutReward() => CloseTheatre(isWatched: false);

    /// <summary>Ends the ad, and closes the theatre with an animation.</summary>
    void CloseTheatre(bool isWatched)
    {
        var isAlreadyClosed = completion.Task.IsCompleted;
        if (isAlreadyClosed)
            return;

        if (hasReward && isWatched)
        {
            // lets the reward appear in the middle of the stage
            var stage = leftCurtain.Parent!;
            Send(new TriggerNextRewardScreenPosition(stage.Rect!.WorldBounds.Centre));
        }

        completion.TrySetResult(isWatched);
        scheduledActions.Clear();

        // draws the 3D world again, and lets the player already touch the game while the theatre disappears
        World.Cameras.SetScreenCovered(this, isCovered: false);
        window.GetInBranch<CanvasGroup>()?.CatchesTouches = false;
        World.Tweens.Kill(this);
        this.TweenValue(static () => 0, to: 1, MoveTheatre, ClosingSeconds, Ease.QuadIn, unscaled: true);
        background.CrossFadeAlpha(0, ClosingSeconds, ignoreTimeScale: true);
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
        World.Cameras.SetScreenCovered(this, isCovered: false);
        completion.TrySetResult(false);
    }
}
