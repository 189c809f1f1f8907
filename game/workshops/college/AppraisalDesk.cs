namespace Vantor;

/// <summary>The college's machine. A lens moves around an item under a glass dome, while a board fills with notes.</summary>
public sealed class AppraisalDesk : WorkMachine
{
    const int Notes = 8;
    const float PinSeconds = 0.3f, TurnSpeed = 0.35f, LensHaste = 6, DomeSeconds = 0.45f, DomeAbove = 0.9f;

    /// <summary>The transparency of the glass dome, from 0 to 1.</summary>
    const float Clearness = 0.62f;

    static readonly ParticleStyle dust = new() { Model = "mote", Rate = 3, Most = 14, Life = 4, Area = new(1.1f, 0.8f, 0.5f), Speed = new(0.02f, 0.07f, 0), Spread = new(0.04f, 0.04f, 0.04f), Size = new(0, 0.8f, 0) };

    SceneObject lens = null!, dome = null!;
    SceneObject[] notes = [];
    Particles motes = null!;
    Vector3 lensHome;
    int pinned;

    protected override string ModelName => "college_machine";

    protected override float FindSize => 0.72f;

    protected override void OnCreated()
    {
        base.OnCreated();
        lens = Part("lens");
        lensHome = lens.LocalPosition;
        notes = [.. Enumerable.Range(1, Notes).Select(number => Part($"note{number}"))];
        motes = Effect(dust, 0.5f);
        dome = new SceneObject("dome", Bench) { ActiveSelf = false };
        dome.Add<ModelView>(static view => view.ModelName = "college_dome");
        new SceneObject("glass", dome).Add<ModelView>(static view =>
        {
            view.ModelName = "college_glass";
            view.CastsShadow = false;
        });
        Pin(0);
    }

    void Pin(int count)
    {
        pinned = count;
        for (var index = 0; index < Notes; index++)
            notes[index].LocalScale = new(index < count ? 1 : 0.001f);
    }

    protected override void Changed(bool isFinished)
    {
        World.Tweens.Kill(lens);
        if (State != MachineState.Working)
        {
            lens.LocalAngles = default;
            lens.TweenLocalPosition(lensHome, DomeSeconds, Ease.QuadInOut);
        }
        Pin(State == MachineState.Ready ? Notes : 0);
        ShowDome(State == MachineState.Working);
        if (State == MachineState.Working)
            motes.Play();
        else
            motes.Stop();
    }

    void ShowDome(bool isShown)
    {
        World.Tweens.Kill(dome);
        dome.SetActive(isShown);
        if (!isShown)
            return;
        dome.Find("glass")!.Get<ModelView>()!.Stride = Clearness;
        dome.LocalPosition = new(0, DomeAbove, 0);
        dome.TweenLocalPosition(Vector3.Zero, DomeSeconds, Ease.QuadIn);
    }

    protected override void Work(float share)
    {
        var time = (float)(World.Time.Now % 1000);
        var wandering = new Vector3(0.3f * MathF.Sin(time * 0.7f), 1.12f + 0.16f * MathF.Sin(time * 1.13f), 0.6f);
        lens.LocalPosition = Vector3.Lerp(lens.LocalPosition, wandering, MathF.Min(1, World.Time.Delta * LensHaste));
        lens.LocalAngles = new(0, 0, 8 * MathF.Sin(time * 0.9f));
        Find!.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, time * TurnSpeed % MathF.Tau);
        var count = Math.Min(Notes, 1 + (int)(share * Notes));
        for (; pinned < count; pinned++)
            notes[pinned].TweenScale(Vector3.One, PinSeconds, Ease.BackOut);
    }

    /// <summary>Returns a neutral expression, so that the worker doesn't give away the result.</summary>
    protected override string MoodAt(RuntimeItemData item) => Calm;

    protected override void Uncovered(RuntimeItemData item) => Find?.Object.LocalAngles = new(0, -24, 0);
}
