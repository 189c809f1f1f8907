namespace Vantor;

/// <summary>The scales on a stall's table. One pan holds the owner's goods, the other the player's offer, and the less valuable side rises.</summary>
public sealed class FleaMarketScales : Component
{
    const float MaxAngle = 15, SwingFrequency = 5.5f, Damping = 3.4f, OwnerGoodsSize = 0.4f, PlayerGoodsSize = 0.24f;

    SceneObject beam = null!, leftPan = null!, rightPan = null!;
    readonly List<SceneObject> playerGoods = [];
    SceneObject? ownerGoods;
    string ownerModelName = "", playerModelNames = "";
    float beamAngle, beamSpeed, targetAngle;

    public SceneObject StallOwnerPan => leftPan;

    protected override void OnCreated()
    {
        var view = Object.Add<ModelView>(static view => view.ModelName = "flea_scales");
        (beam, leftPan, rightPan) = (view.FindPart("beam")!, view.FindPart("left")!, view.FindPart("right")!);
    }

    /// <summary>Tilts the scales to compare both sides.</summary>
    /// <param name="playerToStallOwnerValueRatio">
    /// The value of the player's offer divided by the value of the owner's goods: 0 for no offer, 1 for equal values.
    /// </param>
    public void SetBalance(float playerToStallOwnerValueRatio) =>
        targetAngle = ownerModelName.Length == 0 ? 0 : MaxAngle * Math.Clamp(1 - playerToStallOwnerValueRatio, -0.35f, 1);

    public void ShowStallOwnerGoods(string modelName)
    {
        if (ownerModelName == modelName)
            return;

        ownerModelName = modelName;
        ownerGoods?.Destroy();
        ownerGoods = modelName.Length > 0 ? AddGoodsModel(leftPan, modelName, OwnerGoodsSize, default) : null;
    }

    /// <summary>Lets the owner's goods fly from the scales to the player.</summary>
    public void AnimateGoodsToPlayer()
    {
        if (ownerGoods is not { } goods)
            return;

        ownerGoods = null;
        ownerModelName = "";
        ShowPlayerGoods([]);
        var camera = World.Cameras.CurrentView;
        goods.SetParent(null);
        goods.TweenPosition(camera.Position + camera.Direction * 1.7f - new Vector3(0, 0.42f, 0), 0.75f, Ease.BackIn).OnEnd = goods.Destroy;
    }

    public void ShowPlayerGoods(string[] modelNames)
    {
        var names = string.Join(' ', modelNames);
        if (playerModelNames == names)
            return;

        playerModelNames = names;
        playerGoods.ForEach(static goods => goods.Destroy());
        playerGoods.Clear();
        for (var index = 0; index < modelNames.Length; index++)
        {
            var (sine, cosine) = MathF.SinCos(index * 2.4f);
            playerGoods.Add(AddGoodsModel(rightPan, modelNames[index], PlayerGoodsSize,
                modelNames.Length == 1 ? default : new Vector3(0.12f * sine, index / 3 * 0.13f, 0.12f * cosine)));
        }
    }

    static SceneObject AddGoodsModel(SceneObject pan, string modelName, float size, Vector3 offset)
    {
        var goods = new SceneObject(modelName, pan) { LocalPosition = new Vector3(0, -0.46f, 0) + offset };
        var sides = goods.Add<ModelView>(view => view.ModelName = modelName).Model.Bounds.Size;
        goods.LocalScale = new(size / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z)));
        return goods;
    }

    protected override void OnStep()
    {
        if (MathF.Abs(targetAngle - beamAngle) + MathF.Abs(beamSpeed) < 0.01f)
            return;

        var delta = MathF.Min(World.Time.DeltaSeconds, 0.05f);
        beamSpeed += ((targetAngle - beamAngle) * SwingFrequency * SwingFrequency - beamSpeed * Damping) * delta;
        beamAngle += beamSpeed * delta;
        beam.LocalEulerAngles = new(0, 0, beamAngle);
        leftPan.LocalEulerAngles = rightPan.LocalEulerAngles = new(0, 0, -beamAngle);
    }
}
