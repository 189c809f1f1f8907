using static Vantor.UI.GlobalMarketPlayerNegotiationCellView;

namespace Vantor;

/// <summary>One place of the rack: its crate is packed, flown away, and back with news.</summary>
public sealed class MailPlace : Component
{
    const float Packing = 0.6f, Flight = 1.7f, Unpacking = 1.5f, PlaneHeight = 1.5f;

    /// <summary>The foot of the crate's face, on which its tag hangs.</summary>
    public SceneObject front = null!;

    ModelView crate = null!, thing = null!, othersMail = null!;
    SceneObject paper = null!, plane = null!, propeller = null!;
    Vector3 world;
    SlotStatus status = SlotStatus.NONE;
    double leftAt = double.NegativeInfinity, unpackedAt = double.NegativeInfinity;

    /// <param name="othersMail">What the hall keeps there until the place is the player's.</param>
    public static MailPlace Build(SceneObject home, Vector3 place, Vector3 world, string othersMail)
    {
        var own = new SceneObject("place", home) { LocalPosition = place };
        return own.Add<MailPlace>(one =>
        {
            one.world = world - place;
            one.front = new SceneObject("front", own) { LocalPosition = new(0, 0, 0.53f) };
            one.paper = new SceneObject("paper", own);
            one.paper.Add<ModelView>(static view => view.ModelName = "mail_place");
            one.crate = new SceneObject("crate", own).Add<ModelView>(static view => view.ModelName = "mail_crate");
            one.plane = new SceneObject("plane", own);
            one.propeller = one.plane.Add<ModelView>(static view => view.ModelName = "mail_plane").GetPart("propeller")!;
            one.thing = new SceneObject("thing", own).Add<ModelView>();
            one.othersMail = new SceneObject("others' mail", own) { LocalScale = new(0.72f), LocalAngles = new(0, 23 * place.X, 0) }.Add<ModelView>(view => view.ModelName = othersMail);
            one.Show(SlotStatus.NONE);
        });
    }

    /// <summary>NONE for a place that the player doesn't have yet.</summary>
    public void Show(SlotStatus status)
    {
        this.status = status;
        paper.SetActive(status != SlotStatus.NONE);
        othersMail.Object.SetActive(status == SlotStatus.NONE);
        crate.State = status == SlotStatus.EMPTY ? "open" : "";
        thing.Object.SetActive(false);
        Rest();
    }

    void Rest()
    {
        crate.Object.SetActive(status is SlotStatus.EMPTY or SlotStatus.EXPIRED or SlotStatus.COLLECT);
        plane.SetActive(status == SlotStatus.COLLECT);
        (crate.Object.LocalPosition, crate.Object.LocalScale) = (default, Vector3.One);
        (plane.LocalPosition, plane.LocalScale, plane.LocalAngles) = (new(0.1f, 1.3f, 0), new(0.9f), new(0, -50, 0));
    }

    /// <summary>The crate is nailed shut and stamped, and a plane takes it away.</summary>
    public async Task SendOff()
    {
        leftAt = World.Time.Now;
        crate.State = "";
        crate.Object.SetActive(true);
        HelperCore.TriggerAudio("hall_stamp");
        await Wait.Seconds(Packing);
        HelperCore.TriggerAudio("hall_plane");
        await Wait.Seconds(Flight);
        HelperCore.TriggerAudio("hall_lamp");
    }

    /// <summary>What has come for the player leaps out.</summary>
    public async Task Unpack(string model)
    {
        unpackedAt = World.Time.Now;
        plane.SetActive(false);
        crate.State = "open";
        thing.ModelName = model;
        thing.Object.SetActive(true);
        HelperCore.TriggerAudio("hall_crate");
        await Wait.Seconds(Unpacking);
    }

    protected override void OnStep()
    {
        var now = World.Time.Now;
        if (thing.Object.ActiveSelf)
        {
            var time = (float)(now - unpackedAt) / Unpacking;
            thing.Object.LocalPosition = new(0, 0.7f + 0.75f * MathF.Sin(MathF.Min(1, time * 2) * MathF.PI / 2), 0.1f);
            thing.Object.LocalAngles = new(0, 200 * time, 0);
            thing.Object.LocalScale = new(0.7f * Math.Clamp((1 - time) * 6, 0, 1));
        }
        else if (now - leftAt < Packing + Flight)
            Fly(MathF.Max(0, (float)(now - leftAt) - Packing) / Flight);
        else if (leftAt > 0)
        {
            leftAt = double.NegativeInfinity;
            Rest();
        }
        else if (plane.ActiveSelf)
            plane.LocalAngles = new(0, -50 + 5 * MathF.Sin((float)now * 1.3f), 0);
    }

    /// <summary>Up from the rack, and in a bow to where it shrinks into the distance.</summary>
    void Fly(float time)
    {
        plane.SetActive(time > 0);
        propeller.LocalAngles = new(0, 0, (float)World.Time.Now * 1400 % 360);
        var way = time * time * (3 - 2 * time);
        var place = world * way + new Vector3(2.2f * MathF.Sin(way * MathF.PI), 1.1f * MathF.Sin(way * MathF.PI), 0.6f * MathF.Sin(way * MathF.PI));
        var scale = MathF.Max(0.02f, 1 - way);
        (crate.Object.LocalPosition, crate.Object.LocalScale) = (place, new(scale));
        (plane.LocalPosition, plane.LocalScale) = (place + new Vector3(0, PlaneHeight * scale, 0), new(1.5f * scale));
        plane.LocalAngles = new(-14, 120 + 60 * way, 12 * MathF.Sin(way * 6));
    }
}
