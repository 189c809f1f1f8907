namespace Vantor;

/// <summary>The scales on a stall's table: one pan holds the owner's goods, the other the player's offer. They show how much the offer lacks.</summary>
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

    /// <summary>Tilts the scales. 0 means that the player offers nothing, 1 that both sides are worth the same.</summary>
    public void SetBalance(float share) => targetAngle = ownerModel.Length == 0 ? 0 : MaxAngle * Math.Clamp(1 - share, -0.35f, 1);

    public void ShowOwnerGoods(string model)
    {
        if (ownerModel == model)
            return;
        ownerModel = model;
        ownerGoods?.Destroy();
        ownerGoods = model.Length > 0 ? AddModel(left, model, WareSize, default) : null;
    }

    /// <summary>Moves the owner's goods from the scales to the player.</summary>
    public void GiveGoodsToPlayer()
    {
        if (ownerGoods is not { } gone)
            return;
        (ownerGoods, ownerModel) = (null, "");
        ShowPlayerGoods([]);
        var camera = World.Cameras.View;
        gone.SetParent(null);
        gone.TweenPosition(camera.Position + camera.Direction * 1.7f - new Vector3(0, 0.42f, 0), 0.75f, Ease.BackIn).OnEnd = gone.Destroy;
    }

    public void ShowPlayerGoods(string[] models)
    {
        var names = string.Join(' ', models);
        if (playerModels == names)
            return;
        playerModels = names;
        playerGoods.ForEach(static gift => gift.Destroy());
        playerGoods.Clear();
        for (var index = 0; index < models.Length; index++)
        {
            var (sine, cosine) = MathF.SinCos(index * 2.4f);
            playerGoods.Add(AddModel(right, models[index], GiftSize,
                models.Length == 1 ? default : new Vector3(0.12f * sine, index / 3 * 0.13f, 0.12f * cosine)));
        }
    }

    static SceneObject AddModel(SceneObject pan, string model, float size, Vector3 offset)
    {
        var thing = new SceneObject(model, pan) { LocalPosition = new Vector3(0, -0.46f, 0) + offset };
        var sides = thing.Add<ModelView>(view => view.ModelName = model).Model.Bounds.Size;
        thing.LocalScale = new(size / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z)));
        return thing;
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
