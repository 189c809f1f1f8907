namespace Vantor;

/// <summary>The scales on a stall's table. One pan holds the owner's goods, the other the player's offer, and the less valuable side rises.</summary>
public sealed class StallScales : Component
{
    const float MaxAngle = 15, Swing = 5.5f, Drag = 3.4f, WareSize = 0.4f, GiftSize = 0.24f;

    SceneObject beam = null!, left = null!, right = null!;
    readonly List<SceneObject> playerGoods = [];
    SceneObject? ownerGoods;
    string ownerModel = "", playerModels = "";
    float angle, speed, targetAngle;

    public SceneObject OwnerPan => left;

    protected override void OnCreated()
    {
        var view = Object.Add<ModelView>(static view => view.ModelName = "flea_scales");
        (beam, left, right) = (view.GetPart("beam")!, view.GetPart("left")!, view.GetPart("right")!);
    }

    /// <summary>Tilts the scales to compare both sides.</summary>
    /// <param name="valueRatio">The value of the player's offer divided by the value of the owner's goods: 0 for no offer, 1 for equal values.</param>
    public void SetBalance(float valueRatio) => targetAngle = ownerModel.Length == 0 ? 0 : MaxAngle * Math.Clamp(1 - valueRatio, -0.35f, 1);

    public void ShowOwnerGoods(string modelName)
    {
        if (ownerModel == modelName)
            return;
        ownerModel = modelName;
        ownerGoods?.Destroy();
        ownerGoods = modelName.Length > 0 ? AddModel(left, modelName, WareSize, default) : null;
    }

    /// <summary>Lets the owner's goods fly from the scales to the player.</summary>
    public void GiveGoodsToPlayer()
    {
        if (ownerGoods is not { } goods)
            return;
        (ownerGoods, ownerModel) = (null, "");
        ShowPlayerGoods([]);
        var camera = World.Cameras.View;
        goods.SetParent(null);
        goods.TweenPosition(camera.Position + camera.Direction * 1.7f - new Vector3(0, 0.42f, 0), 0.75f, Ease.BackIn).OnEnd = goods.Destroy;
    }

    public void ShowPlayerGoods(string[] modelNames)
    {
        var names = string.Join(' ', modelNames);
        if (playerModels == names)
            return;
        playerModels = names;
        playerGoods.ForEach(static goods => goods.Destroy());
        playerGoods.Clear();
        for (var index = 0; index < modelNames.Length; index++)
        {
            var (sine, cosine) = MathF.SinCos(index * 2.4f);
            playerGoods.Add(AddModel(right, modelNames[index], GiftSize,
                modelNames.Length == 1 ? default : new Vector3(0.12f * sine, index / 3 * 0.13f, 0.12f * cosine)));
        }
    }

    static SceneObject AddModel(SceneObject pan, string modelName, float size, Vector3 offset)
    {
        var goods = new SceneObject(modelName, pan) { LocalPosition = new Vector3(0, -0.46f, 0) + offset };
        var sides = goods.Add<ModelView>(view => view.ModelName = modelName).Model.Bounds.Size;
        goods.LocalScale = new(size / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z)));
        return goods;
    }

    protected override void OnStep()
    {
        if (MathF.Abs(targetAngle - angle) + MathF.Abs(speed) < 0.01f)
            return;
        var delta = MathF.Min(World.Time.Delta, 0.05f);
        speed += ((targetAngle - angle) * Swing * Swing - speed * Drag) * delta;
        angle += speed * delta;
        beam.LocalAngles = new(0, 0, angle);
        left.LocalAngles = right.LocalAngles = new(0, 0, -angle);
    }
}
