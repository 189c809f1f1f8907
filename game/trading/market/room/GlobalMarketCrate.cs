using static Vantor.UI.GlobalMarketPlayerNegotiationCellView;

namespace Vantor;

/// <summary>One slot of the rack. Its crate is packed for a new deal, flown away, and comes back when the deal has ended.</summary>
public sealed class GlobalMarketCrate : Component
{
    const float Packing = 0.6f, Flight = 1.7f, Unpacking = 1.5f, PlaneHeight = 1.5f;

    /// <summary>The point at the bottom of the crate's front where the deal's label hangs.</summary>
    public SceneObject labelPoint = null!;

    ModelView crate = null!, contentModel = null!, lockedModel = null!;
    SceneObject paper = null!, plane = null!, propeller = null!;
    Vector3 flightTarget;
    SlotStatus status = SlotStatus.NONE;
    double leftAt = double.NegativeInfinity, unpackedAt = double.NegativeInfinity;

    /// <param name="lockedModelName">The model that fills the slot until the player unlocks it.</param>
    public static GlobalMarketCrate Build(SceneObject home, Vector3 place, Vector3 flightTarget, string lockedModelName)
    {
        var own = new SceneObject("place", home) { LocalPosition = place };
        return own.Add<GlobalMarketCrate>(one =>
        {
            one.flightTarget = flightTarget - place;
            one.labelPoint = new SceneObject("front", own) { LocalPosition = new(0, 0, 0.53f) };
            one.paper = new SceneObject("paper", own);
            one.paper.Add<ModelView>(static view => view.ModelName = "mail_place");
            one.crate = new SceneObject("crate", own).Add<ModelView>(static view => view.ModelName = "mail_crate");
            one.plane = new SceneObject("plane", own);
            one.propeller = one.plane.Add<ModelView>(static view => view.ModelName = "mail_plane").GetPart("propeller")!;
            one.contentModel = new SceneObject("thing", own).Add<ModelView>();
            one.lockedModel = new SceneObject("others' mail", own) { LocalScale = new(0.72f), LocalAngles = new(0, 23 * place.X, 0) }
                .Add<ModelView>(view => view.ModelName = lockedModelName);
            one.ShowStatus(SlotStatus.NONE);
        });
    }

    /// <summary>Shows the status of the slot. NONE means that the player hasn't unlocked it.</summary>
    public void ShowStatus(SlotStatus status)
    {
        this.status = status;
        paper.SetActive(status != SlotStatus.NONE);
        lockedModel.Object.SetActive(status == SlotStatus.NONE);
        crate.State = status == SlotStatus.EMPTY ? "open" : "";
        contentModel.Object.SetActive(false);
        ResetModels();
    }

    void ResetModels()
    {
        crate.Object.SetActive(status is SlotStatus.EMPTY or SlotStatus.EXPIRED or SlotStatus.COLLECT);
        plane.SetActive(status == SlotStatus.COLLECT);
        (crate.Object.LocalPosition, crate.Object.LocalScale) = (default, Vector3.One);
        (plane.LocalPosition, plane.LocalScale, plane.LocalAngles) = (new(0.1f, 1.3f, 0), new(0.9f), new(0, -50, 0));
    }

    /// <summary>Plays the animation in which the crate is closed and a plane takes it away.</summary>
    public async Task PlaySendAnimation()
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

    /// <summary>Plays the animation in which the received item or money jumps out of the crate.</summary>
    public async Task PlayCollectAnimation(string model)
    {
        unpackedAt = World.Time.Now;
        plane.SetActive(false);
        crate.State = "open";
        contentModel.ModelName = model;
        contentModel.Object.SetActive(true);
        HelperCore.TriggerAudio("hall_crate");
        await Wait.Seconds(Unpacking);
    }

    protected override void OnStep()
    {
        var now = World.Time.Now;
        if (contentModel.Object.ActiveSelf)
        {
            var time = (float)(now - unpackedAt) / Unpacking;
            contentModel.Object.LocalPosition = new(0, 0.7f + 0.75f * MathF.Sin(MathF.Min(1, time * 2) * MathF.PI / 2), 0.1f);
            contentModel.Object.LocalAngles = new(0, 200 * time, 0);
            contentModel.Object.LocalScale = new(0.7f * Math.Clamp((1 - time) * 6, 0, 1));
        }
        else if (now - leftAt < Packing + Flight)
            MoveAway(MathF.Max(0, (float)(now - leftAt) - Packing) / Flight);
        else if (leftAt > 0)
        {
            leftAt = double.NegativeInfinity;
            ResetModels();
        }
        else if (plane.ActiveSelf)
            plane.LocalAngles = new(0, -50 + 5 * MathF.Sin((float)now * 1.3f), 0);
    }

    /// <summary>Moves the crate and the plane along a curve into the distance, from 0 at the rack to 1 at the end.</summary>
    void MoveAway(float time)
    {
        plane.SetActive(time > 0);
        propeller.LocalAngles = new(0, 0, (float)World.Time.Now * 1400 % 360);
        var way = time * time * (3 - 2 * time);
        var place = flightTarget * way + new Vector3(2.2f * MathF.Sin(way * MathF.PI), 1.1f * MathF.Sin(way * MathF.PI), 0.6f * MathF.Sin(way * MathF.PI));
        var scale = MathF.Max(0.02f, 1 - way);
        (crate.Object.LocalPosition, crate.Object.LocalScale) = (place, new(scale));
        (plane.LocalPosition, plane.LocalScale) = (place + new Vector3(0, PlaneHeight * scale, 0), new(1.5f * scale));
        plane.LocalAngles = new(-14, 120 + 60 * way, 12 * MathF.Sin(way * 6));
    }
}
