namespace Vantor;

/// <summary>A bin in the dumpster's yard. When it opens, a model of its reward jumps out and floats above it.</summary>
public sealed class DumpsterBin : Component
{
    const float LidAngle = -112, LidSeconds = 0.32f, ThingSize = 0.82f, LeapSeconds = 0.5f, Height = 1.95f;

    SceneObject lid = null!;
    SceneObject? rewardModel;
    Vector3 inside, from, to;
    float moveProgress = 1, seconds, side, angle;
    bool isOpen;
    int shown;

    /// <summary>The bin's position, or its destination while it moves.</summary>
    public Vector3 TargetPosition { get; private set; }

    /// <summary>The point above the bin at which the reward floats.</summary>
    public SceneObject RewardPoint { get; private set; } = null!;

    public static DumpsterBin Build(SceneObject parent, string modelName, Vector3 position)
    {
        var bin = new SceneObject(modelName, parent) { LocalPosition = position };
        var body = bin.Add<ModelView>(view => view.ModelName = modelName);
        return bin.Add<DumpsterBin>(component =>
        {
            (component.lid, component.TargetPosition) = (body.GetPart("lid")!, position);
            component.inside = body.Model.FindPoint("inside")!.Place.Translation;
            component.RewardPoint = new SceneObject("above", bin) { LocalPosition = new(0, Height, 0.2f) };
        });
    }

    public void SetOpen(bool shouldOpen)
    {
        if (isOpen == shouldOpen)
            return;
        isOpen = shouldOpen;
        World.Tweens.Kill(lid);
        lid.TweenValue(() => angle, shouldOpen ? LidAngle : 0,
            value => lid.LocalAngles = new(angle = value, 0, 0), LidSeconds, shouldOpen ? Ease.BackOut : Ease.QuadIn);
    }

    /// <summary>Moves the bin to another position. It moves along a curve, to avoid the bins that come the other way.</summary>
    /// <param name="curveSide">1 for a curve in front of the other bins, -1 for one behind them.</param>
    public void MoveTo(Vector3 position, float seconds, float curveSide) =>
        (from, to, TargetPosition, this.seconds, side, moveProgress) = (Object.LocalPosition, position, position, seconds, curveSide, 0);

    protected override void OnStep()
    {
        if (moveProgress < 1)
        {
            moveProgress = MathF.Min(1, moveProgress + World.Time.Delta / seconds);
            var progress = Ease.QuadInOut.At(moveProgress);
            var curve = MathF.Sin(progress * MathF.PI);
            Object.LocalPosition = Vector3.Lerp(from, to, progress) + new Vector3(0, 0.07f * MathF.Abs(MathF.Sin(progress * 9)), side * curve * 0.95f);
            Object.LocalAngles = new(0, 0, moveProgress < 1 ? 5 * MathF.Sin(progress * 14) : 0);
        }
        if (rewardModel is not null)
            rewardModel.LocalAngles = new(0, (float)World.Time.Now * 40 % 360, 0);
    }

    /// <summary>Opens the bin and shows a model of the reward. The task ends when the model has reached its place above the bin.</summary>
    public async Task ShowReward(RewardValueDataWithString reward)
    {
        var (model, number) = (GetModelName(reward), ++shown);
        await BackgroundWork.Run(() => ModelLibrary.Content.BuildMeshes([(model, "")]));
        if (IsDestroyed || number != shown)
            return;
        SetOpen(true);
        HelperCore.TriggerAudio("yard_lid");
        SpawnReward(model);
        await Wait.Seconds(LeapSeconds);
    }

    void SpawnReward(string model)
    {
        rewardModel = new SceneObject(model, Object) { LocalPosition = inside, LocalScale = new(0.05f) };
        var sides = rewardModel.Add<ModelView>(view => view.ModelName = model).Model.Bounds.Size;
        rewardModel.TweenScale(new(ThingSize / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z))), LeapSeconds, Ease.BackOut);
        rewardModel.TweenLocalPosition(RewardPoint.LocalPosition, LeapSeconds, Ease.BackOut);
    }

    /// <summary>Removes the reward that floats above the bin.</summary>
    public void RemoveReward()
    {
        shown++;
        rewardModel?.Destroy();
        rewardModel = null;
    }

    static string GetModelName(RewardValueDataWithString reward)
    {
        var model = reward.rewardType switch
        {
            EnumType.ITEM => reward.rewardSubType!,
            EnumType.MATERIAL => $"material_{reward.rewardSubType}".ToLowerInvariant(),
            EnumType.MYSTERY_BOX =>
                DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(reward.rewardSubType!)?.iconId.Replace("_icon", "") ?? "mysterybox-1",
            _ => "yard_energy",
        };
        return ModelLibrary.Content.Exists(model) ? model : "box_collection";
    }
}
