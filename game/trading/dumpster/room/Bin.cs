namespace Vantor;

/// <summary>A bin in the dumpster's yard. When it opens, a model of its reward jumps out and floats above it.</summary>
public sealed class Bin : Component
{
    const float LidAngle = -112, LidSeconds = 0.32f, ThingSize = 0.82f, LeapSeconds = 0.5f, Height = 1.95f;

    SceneObject lid = null!;
    SceneObject? thing;
    Vector3 inside, from, to;
    float gone = 1, seconds, side, angle;
    bool isOpen;
    int shown;

    /// <summary>The bin's position, or its destination while it moves.</summary>
    public Vector3 Place { get; private set; }

    /// <summary>The point above the bin at which the reward floats.</summary>
    public SceneObject Above { get; private set; } = null!;

    public static Bin Build(SceneObject home, string model, Vector3 place)
    {
        var bin = new SceneObject(model, home) { LocalPosition = place };
        var body = bin.Add<ModelView>(view => view.ModelName = model);
        return bin.Add<Bin>(one =>
        {
            (one.lid, one.Place) = (body.GetPart("lid")!, place);
            one.inside = body.Model.FindPoint("inside")!.Place.Translation;
            one.Above = new SceneObject("above", bin) { LocalPosition = new(0, Height, 0.2f) };
        });
    }

    public void SetOpen(bool open)
    {
        if (isOpen == open)
            return;
        isOpen = open;
        World.Tweens.Kill(lid);
        lid.TweenValue(() => angle, open ? LidAngle : 0, value => lid.LocalAngles = new(angle = value, 0, 0), LidSeconds, open ? Ease.BackOut : Ease.QuadIn);
    }

    /// <summary>Moves to another position in a curve, to avoid the bins that come the other way.</summary>
    /// <param name="side">1 passes in front of the other bins, -1 behind them.</param>
    public void GoTo(Vector3 place, float seconds, float side) => (from, to, Place, this.seconds, this.side, gone) = (Object.LocalPosition, place, place, seconds, side, 0);

    protected override void OnStep()
    {
        if (gone < 1)
        {
            gone = MathF.Min(1, gone + World.Time.Delta / seconds);
            var share = Ease.QuadInOut.At(gone);
            var bow = MathF.Sin(share * MathF.PI);
            Object.LocalPosition = Vector3.Lerp(from, to, share) + new Vector3(0, 0.07f * MathF.Abs(MathF.Sin(share * 9)), side * bow * 0.95f);
            Object.LocalAngles = new(0, 0, gone < 1 ? 5 * MathF.Sin(share * 14) : 0);
        }
        if (thing is not null)
            thing.LocalAngles = new(0, (float)World.Time.Now * 40 % 360, 0);
    }

    /// <summary>Opens the bin and shows a model of the reward. The task ends when the model floats above the bin.</summary>
    public async Task Show(RewardValueDataWithString reward)
    {
        var (model, mine) = (ModelOf(reward), ++shown);
        await Elsewhere.Run(() => ModelLibrary.Content.Prepare([(model, "")]));
        if (IsDestroyed || mine != shown)
            return;
        SetOpen(true);
        HelperCore.TriggerAudio("yard_lid");
        Leap(model);
        await Wait.Seconds(LeapSeconds);
    }

    void Leap(string model)
    {
        thing = new SceneObject(model, Object) { LocalPosition = inside, LocalScale = new(0.05f) };
        var sides = thing.Add<ModelView>(view => view.ModelName = model).Model.Bounds.Size;
        thing.TweenScale(new(ThingSize / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z))), LeapSeconds, Ease.BackOut);
        thing.TweenLocalPosition(Above.LocalPosition, LeapSeconds, Ease.BackOut);
    }

    /// <summary>Removes the reward that floats above the bin.</summary>
    public void Clear()
    {
        shown++;
        thing?.Destroy();
        thing = null;
    }

    static string ModelOf(RewardValueDataWithString reward)
    {
        var model = reward.rewardType switch
        {
            EnumType.ITEM => reward.rewardSubType!,
            EnumType.MATERIAL => $"material_{reward.rewardSubType}".ToLowerInvariant(),
            EnumType.MYSTERY_BOX => Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(reward.rewardSubType!)?.iconId.Replace("_icon", "") ?? "mysterybox-1",
            _ => "yard_energy",
        };
        return ModelLibrary.Content.Exists(model) ? model : "box_collection";
    }
}
