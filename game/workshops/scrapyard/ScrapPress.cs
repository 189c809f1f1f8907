namespace Vantor;

/// <summary>Presses a find flatter with each blow, until only tools and bricks are left.</summary>
public sealed class ScrapPress : WorkMachine
{
    /// <summary>Seconds from blow to blow, as its sound has it.</summary>
    const double Beat = 1.6;
    const float Falls = 0.14f, Rests = 0.2f, Flattest = 0.3f, Highest = 1.3f;

    static readonly ParticleStyle dust = ParticleStyle.Smoke with { Model = "dust_piece", Burst = 7, Rate = 0, Most = 14, Life = 0.8f, Area = new(0.7f, 0.05f, 0.5f), Speed = new(0, 0.35f, 0.3f), Spread = new(0.9f, 0.2f, 0.5f), Size = new(0.5f, 1.1f, 0) };

    SceneObject ram = null!;
    Particles blow = null!;
    Vector3 size;
    float height;
    int beats = -1;

    protected override string ModelName => "scrap_machine";

    protected override float FindSize => 0.74f;

    protected override void OnCreated()
    {
        base.OnCreated();
        ram = Part("ram");
        blow = Effect(dust, 0.05f);
    }

    protected override void Laid(RuntimeItemData item)
    {
        var find = Find!;
        size = find.Object.LocalScale;
        height = find.Model.Bounds.Max.Y * size.Y;
        find.Look = item.state switch { ItemState.BROKEN => Look.Broken, ItemState.DIRTY => Look.Dirty, _ => Look.Normal };
    }

    protected override void Work(float share)
    {
        var beat = World.Time.Now / Beat;
        var phase = (float)(beat % 1);
        var squeeze = Maths.Lerp(1, Flattest, share);
        var lowest = Bench.LocalPosition.Y + height * squeeze;
        // up slowly, a breath, and down
        var up = phase < Rests ? 0 : phase < 1 - Falls ? Ease.QuadInOut.At((phase - Rests) / (1 - Falls - Rests)) : 1 - Ease.QuadIn.At((phase - 1 + Falls) / Falls);
        ram.LocalPosition = new(0, Maths.Lerp(MathF.Min(lowest, Highest), Highest, up), 0);
        if ((int)beat == beats)
            return;
        beats = (int)beat;
        Find!.Object.LocalScale = new(size.X * (1 + (1 - squeeze) * 0.22f), size.Y * squeeze, size.Z * (1 + (1 - squeeze) * 0.22f));
        blow.Play();
        Object.TweenShake(0.18f, new(0, 0.022f, 0), 12);
    }

    protected override void Changed(bool isFinished) => ram.LocalPosition = new(0, Highest, 0);
}
