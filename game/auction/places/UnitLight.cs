namespace Vantor;

/// <summary>The bulb of a unit. As the door opens, only outlines are seen; then the bulb flickers on, and dust hangs in its light.</summary>
public sealed class UnitLight : Component
{
    const float DarkSeconds = 0.35f, DarkShare = 0.2f, LitShare = 1.12f;

    /// <summary>After so many seconds the bulb changes between off and on; it begins dark.</summary>
    static readonly float[] flicker = [0.3f, 0.06f, 0.12f, 0.05f, 0.16f];

    static readonly ParticleStyle dust = new()
    {
        Model = "mote",
        Rate = 5,
        Most = 34,
        Life = 7,
        Speed = new(0.02f, -0.03f, 0.01f),
        Spread = new(0.05f, 0.04f, 0.05f),
        Size = new(0, 1, 0),
        Tumble = 40,
    };

    ModelView bulb = null!;
    Lamp lamp = null!;
    Particles air = null!;

    public AuctionPlace Place { get; set; } = AuctionPlaces.Storage;

    protected override void OnCreated()
    {
        bulb = Object.Add<ModelView>(static view => view.ModelName = "unit_bulb");
        lamp = new SceneObject("shine", Object) { LocalPosition = new(0, -0.25f, 0.9f) }.Add<Lamp>(lamp =>
        {
            lamp.Strength = Place.BulbStrength;
            lamp.Reach = 2.2f * Place.Room.Y;
        });
        lamp.Enabled = false;
        air = new SceneObject("dust", Object) { LocalPosition = new(0, -0.9f, 0.3f) }.Add<Particles>(particles =>
        {
            particles.Style = dust with { Area = Place.Room * new Vector3(0.8f, 0.7f, 0.7f) };
            particles.PlaysAtOnce = false;
        });
    }

    /// <summary>What isn't in the sun sinks into the dark.</summary>
    public void GoDark()
    {
        StopAllRoutines();
        bulb.State = "";
        lamp.Enabled = false;
        air.Stop();
        this.TweenValue(() => World.Stage.Lighting.SkyStrength, Place.Lighting.SkyStrength * DarkShare, static strength => Shine(strength), DarkSeconds);
    }

    public void FlickerOn() => StartRoutine(nameof(FlickerOn), Flicker());

    IEnumerator Flicker()
    {
        var isLit = false;
        HelperCore.TriggerAudio(AudioList.AUCTION_BULB);
        foreach (var seconds in flicker)
        {
            yield return new WaitSeconds(seconds);
            Switch(isLit = !isLit);
        }
        air.Play();
    }

    void Switch(bool isLit)
    {
        World.Tweens.Kill(this);
        bulb.State = isLit ? "lit" : "";
        lamp.Enabled = isLit;
        Shine(Place.Lighting.SkyStrength * (isLit ? LitShare : DarkShare));
    }

    static void Shine(float strength) => World.Current.Stage.Lighting = World.Current.Stage.Lighting with { SkyStrength = strength };
}
