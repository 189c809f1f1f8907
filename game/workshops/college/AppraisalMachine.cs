namespace Vantor;

/// <summary>The college's machine: a lens moves in front of an item under a glass dome, while notes appear on a board.</summary>
public sealed class AppraisalMachine : WorkshopMachine
{
    const int NoteCount = 8;
    const float NoteSeconds = 0.3f, TurnSpeed = 0.35f, LensSpeed = 6, DomeSeconds = 0.45f, DomeStartHeight = 0.9f;

    /// <summary>The transparency of the glass dome, from 0 to 1.</summary>
    const float DomeTransparency = 0.62f;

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
    SceneObject[] notes = [];
    ParticleEffect dustParticles = null!;
    Vector3 lensRestPosition;
    int shownNotes;

    protected override string ModelName => "college_machine";

    protected override float ItemSize => 0.72f;

    protected override void OnCreated()
    {
        base.OnCreated();
        lens = GetMachinePart("lens");
        lensRestPosition = lens.LocalPosition;
        notes = [.. Enumerable.Range(1, NoteCount).Select(number => GetMachinePart($"note{number}"))];
        dustParticles = AddEffect(dustStyle, 0.5f);
        dome = new SceneObject("dome", ItemParent) { IsActiveSelf = false };
        dome.Add<ModelView>(static view => view.ModelName = "college_dome");
        new SceneObject("glass", dome).Add<ModelView>(static view =>
        {
            view.ModelName = "college_glass";
            view.CastsShadow = false;
        });
        ShowNotes(0);
    }

    void ShowNotes(int count)
    {
        shownNotes = count;
        for (var index = 0; index < NoteCount; index++)
            notes[index].LocalScale = new(index < count ? 1 : 0.001f);
    }

    protected override void OnStateChanged(bool isFinished)
    {
        World.Tweens.Kill(lens);
        if (State != WorkshopMachineState.Working)
        {
            lens.LocalEulerAngles = default;
            lens.TweenLocalPosition(lensRestPosition, DomeSeconds, Ease.QuadInOut);
        }

        ShowNotes(State == WorkshopMachineState.Finished ? NoteCount : 0);
        ShowDome(State == WorkshopMachineState.Working);
        if (State == WorkshopMachineState.Working)
            dustParticles.Play();
        else
            dustParticles.Stop();
    }

    void ShowDome(bool isShown)
    {
        World.Tweens.Kill(dome);
        dome.SetActive(isShown);
        if (!isShown)
            return;

        dome.Find("glass")!.Get<ModelView>()!.WalkedDistance = DomeTransparency;
        dome.LocalPosition = new(0, DomeStartHeight, 0);
        dome.TweenLocalPosition(Vector3.Zero, DomeSeconds, Ease.QuadIn);
    }

    protected override void ShowProgress(float progress)
    {
        var time = (float)(World.Time.ScaledSeconds % 1000);
        var targetPosition = new Vector3(0.3f * MathF.Sin(time * 0.7f), 1.12f + 0.16f * MathF.Sin(time * 1.13f), 0.6f);
        lens.LocalPosition = Vector3.Lerp(lens.LocalPosition, targetPosition, MathF.Min(1, World.Time.DeltaSeconds * LensSpeed));
        lens.LocalEulerAngles = new(0, 0, 8 * MathF.Sin(time * 0.9f));
        ItemModel!.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, time * TurnSpeed % MathF.Tau);
        var count = Math.Min(NoteCount, 1 + (int)(progress * NoteCount));
        for (; shownNotes < count; shownNotes++)
            notes[shownNotes].TweenScale(Vector3.One, NoteSeconds, Ease.BackOut);
    }

    /// <summary>Returns a neutral expression, so that the worker's face doesn't reveal the result.</summary>
    protected override string GetWorkerFaceExpression(RuntimeItemData item) => NeutralExpression;

    protected override void OnHoodOpening(RuntimeItemData item) => ItemModel?.Object.LocalEulerAngles = new(0, -24, 0);
}
