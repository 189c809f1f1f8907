namespace Vantor;

/// <summary>A bin in the dumpster's yard. When it opens, a model of its reward jumps out and floats above it.</summary>
public sealed class DumpsterBin : Component
{
    const float LidAngle = -112, LidSeconds = 0.32f, RewardSize = 0.82f, RewardRiseSeconds = 0.5f, RewardHeight = 1.95f;

    SceneObject lid = null!;
    SceneObject? rewardModel;
    Vector3 rewardStartPosition, moveStart, moveEnd;
    float moveProgress = 1, moveSeconds, curveDirection, lidAngle;
    bool isOpen;
    int lastRewardNumber;

    /// <summary>The bin's position, or its destination while it moves.</summary>
    public Vector3 PositionAfterMove { get; private set; }

    /// <summary>The point above the bin at which the reward floats.</summary>
    public SceneObject RewardPoint { get; private set; } = null!;

    public static DumpsterBin Build(SceneObject parent, string modelName, Vector3 position)
    {
        var bin = new SceneObject(modelName, parent) { LocalPosition = position };
        var body = bin.Add<ModelView>(view => view.ModelName = modelName);
        return bin.Add<DumpsterBin>(component =>
        {
            component.lid = body.FindPart("lid")!;
            component.PositionAfterMove = position;
            component.rewardStartPosition = body.Model.FindPoint("inside")!.ToPart.Translation;
            component.RewardPoint = new SceneObject("above", bin) { LocalPosition = new(0, RewardHeight, 0.2f) };
        });
    }

    public void SetOpen(bool shouldOpen)
    {
        if (isOpen == shouldOpen)
            return;

        isOpen = shouldOpen;
        World.Tweens.Kill(lid);
        lid.TweenValue(() => lidAngle, shouldOpen ? LidAngle : 0,
            value => lid.LocalEulerAngles = new(lidAngle = value, 0, 0), LidSeconds, shouldOpen ? Ease.BackOut : Ease.QuadIn);
    }

    /// <summary>Moves the bin to another position. It moves along a curve, to avoid the bins that come the other way.</summary>
    /// <param name="curveZSign">1 for a curve in front of the other bins, -1 for one behind them.</param>
    public void MoveTo(Vector3 position, float durationSeconds, float curveZSign) =>
        (moveStart, moveEnd, PositionAfterMove, this.moveSeconds, curveDirection, moveProgress) =
            (Object.LocalPosition, position, position, durationSeconds, curveZSign, 0);

    protected override void OnStep()
    {
        if (moveProgress < 1)
        {
            moveProgress = MathF.Min(1, moveProgress + World.Time.DeltaSeconds / moveSeconds);
            var progress = Ease.QuadInOut.GetProgress(moveProgress);
            var curve = MathF.Sin(progress * MathF.PI);
            Object.LocalPosition = Vector3.Lerp(moveStart, moveEnd, progress)
                + new Vector3(0, 0.07f * MathF.Abs(MathF.Sin(progress * 9)), curveDirection * curve * 0.95f);
            Object.LocalEulerAngles = new(0, 0, moveProgress < 1 ? 5 * MathF.Sin(progress * 14) : 0);
        }

        if (rewardModel is not null)
            rewardModel.LocalEulerAngles = new(0, (float)(World.Time.ScaledSeconds * 40 % 360), 0);
    }

    /// <summary>Opens the bin and shows a model of the reward. The task ends when the model has reached its place above the bin.</summary>
    public async Task ShowReward(RewardValueDataWithString reward)
    {
        var model = GetModelName(reward);
        var number = ++lastRewardNumber;
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes([(model, "")]));
        if (IsDestroyed || number != lastRewardNumber)
            return;

        SetOpen(true);
        HelperCore.TriggerAudio("yard_lid");
        SpawnReward(model);
        await Wait.Seconds(RewardRiseSeconds);
    }

    void SpawnReward(string model)
    {
        rewardModel = new SceneObject(model, Object) { LocalPosition = rewardStartPosition, LocalScale = new(0.05f) };
        var sides = rewardModel.Add<ModelView>(view => view.ModelName = model).Model.Bounds.Size;
        rewardModel.TweenScale(new(RewardSize / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z))), RewardRiseSeconds, Ease.BackOut);
        rewardModel.TweenLocalPosition(RewardPoint.LocalPosition, RewardRiseSeconds, Ease.BackOut);
    }

    /// <summary>Removes the reward that floats above the bin.</summary>
    public void RemoveReward()
    {
        lastRewardNumber++;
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
                GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(reward.rewardSubType!)?.iconId.Replace("_icon", "") ?? "mysterybox-1",
            _ => "yard_energy",
        };
        return ModelLibrary.Shared.ContainsModel(model) ? model : "box_collection";
    }
}
