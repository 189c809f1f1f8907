namespace Vantor;

/// <summary>The college's machine: a lens moves in front of an item under a glass dome, while notes appear on a board.</summary>
public sealed class AppraisalMachine : WorkshopMachine
{
    const int NoteCount = 8;
    const float NoteGrowSeconds = 0.3f;

    /// <summary>The time from one note to the next when the work has ended early, and all remaining notes appear.</summary>
    const float SecondsBetweenLastNotes = 0.07f;

    const float DomeFallSeconds = 0.6f, DomeRiseSeconds = 0.25f;

    /// <summary>The places from which the dome comes, and where it disappears, relative to the place where it stands.</summary>
    static readonly Vector3 domePositionAbovePicture = new(0, 2.6f, 0), raisedDomePosition = new(0, 0.9f, 0);

    /// <summary>The scale at which the raised dome is invisibly small.</summary>
    static readonly Vector3 hiddenDomeScale = new(0.01f);

    /// <summary>The transparency of the glass dome, from 0 to 1.</summary>
    const float DomeTransparency = 0.62f;

    /// <summary>The time in which the lens moves from the board to the front of the item, or back.</summary>
    const float LensWaySeconds = 0.6f, LensReturnSeconds = 0.45f;

    /// <summary>How far to the left the lens moves on this way, so that it touches neither the item nor the dome, in metres.</summary>
    const float LensDetour = 0.78f;

    /// <summary>The time in which the finished item turns its other side to the player.</summary>
    const float LastTurnSeconds = 1;

    /// <summary>How fast the item turns to and fro during the work, in radians of the sine wave per second.</summary>
    const float ItemTurnSpeed = 0.7f;

    /// <summary>The angle at which the item stands at the beginning of the work, and when the hood opens.</summary>
    const float ShownItemDegrees = -24;

    /// <summary>The point in front of the item around which the lens moves during the work.</summary>
    static readonly Vector3 lensCentreDuringWork = new(0, 1.12f, 0.6f);

    /// <summary>How far the lens moves from there: to each side, and up and down.</summary>
    const float LensReachSideways = 0.3f, LensReachUpwards = 0.16f;

    static readonly ParticleStyle dustStyle = new()
    {
        ModelName = "mote",
        ParticlesPerSecond = 3,
        MaxParticleCount = 14,
        LifetimeSeconds = 4,
        StartArea = new(1.1f, 0.8f, 0.5f),
        Speed = new(0.02f, 0.07f, 0),
        SpeedSpread = new(0.04f, 0.04f, 0.04f),
        SizeOverTime = new(0, 0.8f, 0),
    };

    SceneObject lens = null!, dome = null!;
    ModelView domeGlass = null!;
    SceneObject[] notes = [];
    ParticleEffect dustParticles = null!;
    Vector3 lensRestPosition;

    /// <summary>The point in front of the item to which the lens moves, or from which it returns.</summary>
    Vector3 lensPositionAtItem = lensCentreDuringWork;

    /// <summary>How far the lens has moved from the board to the front of the item, from 0 to 1.</summary>
    float lensProgress;
    int shownNoteCount;

    /// <summary>Seconds for which the current item has been turning.</summary>
    float turnedSeconds;

    protected override string ModelName => "college_machine";

    protected override float ItemSize => 0.72f;

    protected override void OnCreated()
    {
        base.OnCreated();
        lens = GetMachinePart("lens");
        lensRestPosition = lens.LocalPosition;
        notes = [.. Enumerable.Range(1, NoteCount).Select(number => GetMachinePart($"note{number}"))];
        dustParticles = AddEffect(dustStyle, height: 0.5f);
        BuildDome();
        ShowNotes(0);
    }

    /// <summary>Builds the glass dome that covers the item during the work. It is hidden at first.</summary>
    void BuildDome()
    {
        dome = new SceneObject("dome", ItemParent) { IsActiveSelf = false };
        dome.Add<ModelView>(static view => view.ModelName = "college_dome");
        domeGlass = new SceneObject("glass", dome).Add<ModelView>(static view =>
        {
            view.ModelName = "college_glass";
            view.CastsShadow = false;
        });
    }

    protected override void OnItemAdded(RuntimeItemData item) => turnedSeconds = 0;

    /// <summary>Moves the lens, the notes, the dome and the dust to where they belong in the new state.</summary>
    protected override void OnStateChanged(bool hasJustFinished)
    {
        // ShowProgress moves the lens and adds the notes during the work
        var isWorking = State == WorkshopMachineState.Working;
        World.Tweens.Kill(lens);
        if (!isWorking)
            ReturnLens();

        var isFinished = State == WorkshopMachineState.Finished;
        if (hasJustFinished)
            AddRemainingNotes();
        else
            ShowNotes(isFinished ? NoteCount : 0);
        if (isWorking)
            dustParticles.Play();
        else
        {
            dustParticles.Stop();
            RaiseDome();
        }
    }

    /// <summary>Moves the lens from the board to the front of the item.</summary>
    void BringLens() => lens.TweenValue(() => lensProgress, 1, SetLensProgress, LensWaySeconds, Ease.QuadInOut);

    /// <summary>Moves the lens back to its hook on the board.</summary>
    void ReturnLens()
    {
        lens.LocalEulerAngles = default;
        lens.TweenValue(() => lensProgress, 0, SetLensProgress, LensReturnSeconds, Ease.QuadInOut);
    }

    /// <summary>Places the lens on its way around the item.</summary>
    /// <param name="progress">0 at the board, 1 in front of the item.</param>
    void SetLensProgress(float progress)
    {
        lensProgress = progress;
        var detour = LensDetour * MathF.Sin(progress * MathF.PI);
        lens.LocalPosition = Vector3.Lerp(lensRestPosition, lensPositionAtItem, progress) - new Vector3(detour, 0, 0);
    }

    /// <summary>Shows the first notes on the board, and hides the others.</summary>
    void ShowNotes(int count)
    {
        shownNoteCount = count;
        for (var index = 0; index < NoteCount; index++)
        {
            // makes hidden notes tiny, because a part of a model stays visible when its object is inactive
            var scale = index < count ? 1 : 0.001f;
            World.Tweens.Kill(notes[index]);
            notes[index].LocalScale = new(scale);
        }
    }

    /// <summary>Lets the glass dome rise from the item and disappear, before the hood meets it on its way down.</summary>
    void RaiseDome()
    {
        World.Tweens.Kill(dome);
        dome.TweenLocalPosition(raisedDomePosition, DomeRiseSeconds, Ease.QuadOut);
        dome.TweenScale(hiddenDomeScale, DomeRiseSeconds, Ease.QuadIn).OnEnd = () => dome.SetActive(false);
    }

    /// <summary>Lets the glass dome come down over the item, from above the picture.</summary>
    void LowerDome()
    {
        dome.SetActive(true);

        // must be set each time, because a model loses its transparency when it is hidden
        domeGlass.Transparency = DomeTransparency;

        dome.LocalPosition = domePositionAbovePicture;
        dome.LocalScale = Vector3.One;
        dome.TweenLocalPosition(Vector3.Zero, DomeFallSeconds, Ease.QuadInOut);
    }

    /// <summary>Called in each frame during the work. Moves the lens, turns the item, and adds the notes that are due.</summary>
    protected override void ShowProgress(float progress)
    {
        // the dome comes down and the lens comes from the board when the item has reached its place
        if (!dome.IsActiveSelf && !IsItemArriving)
        {
            LowerDome();
            BringLens();
        }

        // starts again at 0 from time to time, because a large float is too inexact for smooth movements
        var seconds = (float)(World.Time.ScaledSeconds % 1000);
        if (!IsItemArriving)
            MoveLens(seconds);

        // the item turns to and fro, but never so far that a painting shows its edge or its back
        turnedSeconds += World.Time.DeltaSeconds;
        var itemDegrees = ShownItemDegrees * MathF.Cos(turnedSeconds * ItemTurnSpeed);
        ItemModel!.Object.LocalEulerAngles = new(0, itemDegrees, 0);

        AddNotes(progress);
    }

    /// <summary>Moves the lens to and fro in front of the item, and up and down.</summary>
    void MoveLens(float seconds)
    {
        // the two directions have different speeds, which makes the path irregular
        var sideways = LensReachSideways * MathF.Sin(seconds * 0.7f);
        var upwards = LensReachUpwards * MathF.Sin(seconds * 1.13f);
        lensPositionAtItem = lensCentreDuringWork + new Vector3(sideways, upwards, 0);
        SetLensProgress(lensProgress);

        var tiltDegrees = 8 * MathF.Sin(seconds * 0.9f);
        lens.LocalEulerAngles = new(0, 0, tiltDegrees);
    }

    /// <summary>Lets the notes grow that are due at this progress of the work. The first one appears at the beginning.</summary>
    void AddNotes(float progress)
    {
        var dueNoteCount = Math.Min(NoteCount, 1 + (int)(progress * NoteCount));
        for (; shownNoteCount < dueNoteCount; shownNoteCount++)
            notes[shownNoteCount].TweenScale(Vector3.One, NoteGrowSeconds, Ease.BackOut);
    }

    /// <summary>Lets the notes that are still missing grow one after another, because the work has ended.</summary>
    void AddRemainingNotes()
    {
        for (var delaySeconds = 0f; shownNoteCount < NoteCount; shownNoteCount++, delaySeconds += SecondsBetweenLastNotes)
            notes[shownNoteCount].TweenScale(Vector3.One, NoteGrowSeconds, Ease.BackOut, delaySeconds);
    }

    /// <summary>Returns a neutral expression, so that the worker's face doesn't reveal the result.</summary>
    protected override string GetWorkerFaceExpression(RuntimeItemData item) => NeutralExpression;

    /// <summary>Turns the item to a fixed angle, because it may have stopped at any angle when the work ended.</summary>
    protected override void OnHoodOpening(RuntimeItemData item) => ItemModel?.Object.LocalEulerAngles = new(0, ShownItemDegrees, 0);

    /// <summary>Lets the item turn its other side to the player.</summary>
    protected override void OnItemVisible(RuntimeItemData item)
    {
        FlashItem();
        ItemModel?.Object.TweenRotation(Maths.AnglesToRotation(new(0, -ShownItemDegrees, 0)), LastTurnSeconds, Ease.QuadInOut);
    }
}
