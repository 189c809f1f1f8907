namespace Vantor;

/// <summary>The scales on a stall's table. One pan holds the seller's goods, the other the player's offer, and the less valuable side rises.</summary>
public sealed class FleaMarketScales : Component
{
    const float MaxAngle = 15, SwingFrequency = 5.5f, Damping = 3.4f, SellerGoodsSize = 0.4f, PlayerGoodsSize = 0.28f, SinglePlayerGoodsSize = 0.44f;

    /// <summary>The middle of a pan, seen from the point where the pan hangs on the beam.</summary>
    static readonly Vector3 panCentre = new(0, -0.46f, 0);

    SceneObject beam = null!, leftPan = null!, rightPan = null!;
    readonly List<SceneObject> playerGoods = [];
    SceneObject? sellerGoods;

    /// <summary>The model of the goods on the seller's pan; empty if there are none.</summary>
    public string SellerModelName { get; private set; } = "";

    /// <summary>The models of <see cref="playerGoods"/>.</summary>
    string[] playerModelNames = [];

    /// <summary>Angles in degrees, and the speed of the beam in degrees per second.</summary>
    float beamAngle, beamSpeed, targetAngle;

    public SceneObject SellerPan => leftPan;

    protected override void OnCreated()
    {
        var view = Object.Add<ModelView>(static view => view.ModelName = "flea_scales");
        beam = view.FindPart("beam")!;
        leftPan = view.FindPart("left")!;
        rightPan = view.FindPart("right")!;
    }

    /// <summary>Tilts the scales to compare both sides.</summary>
    /// <param name="playerToSellerValueRatio">The value of the player's offer divided by the value of the seller's goods: 0 for no offer, 1 for equal
    /// values.</param>
    public void SetBalance(float playerToSellerValueRatio)
    {
        // 1 if only the seller's pan holds something of value, 0 for equal values, negative if the player's offer is worth more
        var tilt = Math.Clamp(1 - playerToSellerValueRatio, -0.35f, 1);
        var hasSellerGoods = SellerModelName.Length > 0;
        targetAngle = hasSellerGoods ? MaxAngle * tilt : 0;
    }

    /// <summary>Replaces the goods on the seller's pan.</summary>
    /// <param name="modelName">The model of the new goods; empty for none.</param>
    public void ReplaceSellerGoods(string modelName)
    {
        SellerModelName = modelName;
        sellerGoods?.Destroy();
        sellerGoods = modelName.Length > 0 ? AddGoodsModel(leftPan, modelName, SellerGoodsSize, offset: default) : null;
    }

    /// <summary>Lets the things that the player has given fly from the scales into the seller's hand, and from there behind the table.</summary>
    /// <param name="hand">The middle of the seller's hand, in world coordinates.</param>
    /// <param name="placeBehindTable">Where the things disappear behind the table, in world coordinates.</param>
    public void AnimateGoodsToSeller(Vector3 hand, Vector3 placeBehindTable)
    {
        const float firstSeconds = 0.22f, secondsBetweenThings = 0.03f, putDownSeconds = 0.22f, arcHeight = 0.12f;
        for (var index = 0; index < playerGoods.Count; index++)
        {
            var thing = playerGoods[index];
            thing.SetParent(null);

            // all things start together, but arrive one after the other
            var secondsToHand = firstSeconds + index * secondsBetweenThings;
            FlyInArc(thing, hand, arcHeight, secondsToHand).OnEnd = () => PutDown(thing);
        }

        playerGoods.Clear();
        playerModelNames = [];

        // only the seller's goods are still on the scales
        SetBalance(playerToSellerValueRatio: 0);

        void PutDown(SceneObject thing) => FlyInArc(thing, placeBehindTable, arcHeight, putDownSeconds).OnEnd = thing.Destroy;
    }

    /// <summary>Empties the scales at the end of a trade, when the player has received the seller's goods.</summary>
    public void RemoveTradedGoods()
    {
        if (sellerGoods is not { } goods)
            return;

        // SetBalance must already see that the scales are empty
        sellerGoods = null;
        SellerModelName = "";
        ShowPlayerGoods([]);
        SetBalance(playerToSellerValueRatio: 0);
        LetDisappear(goods);
    }

    void LetDisappear(SceneObject goods)
    {
        // the thing may still be growing
        World.Tweens.Kill(goods);
        goods.TweenScale(default, seconds: 0.15f, Ease.QuadIn).OnEnd = goods.Destroy;
    }

    /// <summary>Moves a thing in an arc. On the direct way, it would fall through its pan or through the table.</summary>
    static Tween FlyInArc(SceneObject thing, Vector3 destination, float arcHeight, float flightSeconds)
    {
        var start = thing.Position;
        var progress = 0f;
        return thing.TweenValue(() => progress, to: 1, ShowProgress, flightSeconds, Ease.SineInOut);

        void ShowProgress(float newProgress)
        {
            progress = newProgress;

            // 0 at both ends, and arcHeight half way
            var height = 4 * arcHeight * progress * (1 - progress);
            thing.Position = Vector3.Lerp(start, destination, progress) + new Vector3(0, height, 0);
        }
    }

    /// <summary>Puts the things that the player offers onto the player's pan. Those that are already there stay.</summary>
    public void ShowPlayerGoods(string[] modelNames)
    {
        var unchangedCount = CountUnchangedThings(modelNames);
        playerModelNames = modelNames;

        // removes the things that are no longer offered
        while (playerGoods.Count > unchangedCount)
        {
            LetDisappear(playerGoods[^1]);
            playerGoods.RemoveAt(playerGoods.Count - 1);
        }

        for (var index = unchangedCount; index < modelNames.Length; index++)
        {
            // a single thing is larger, and lies in the middle of the pan
            var isSingle = modelNames.Length == 1;
            var size = isSingle ? SinglePlayerGoodsSize : PlayerGoodsSize;
            var offset = isSingle ? default : GetOffsetInPile(index);
            playerGoods.Add(AddGoodsModel(rightPan, modelNames[index], size, offset));
        }
    }

    /// <summary>Returns how many things on the player's pan, counted from the first one, are also part of the player's new offer.</summary>
    int CountUnchangedThings(string[] newModelNames)
    {
        // a single thing has another size and place than one of several
        var wasSingle = playerModelNames.Length == 1;
        var isSingle = newModelNames.Length == 1;
        return wasSingle == isSingle ? playerModelNames.AsSpan().CommonPrefixLength(newModelNames) : 0;
    }

    /// <summary>Returns where a thing lies if there are several on the pan: around its middle, with three things in each layer.</summary>
    static Vector3 GetOffsetInPile(int index)
    {
        const float radiansPerThing = 2.4f, radius = 0.12f, layerHeight = 0.13f;
        var (sine, cosine) = MathF.SinCos(index * radiansPerThing);
        var layer = index / 3;
        return new(radius * sine, layer * layerHeight, radius * cosine);
    }

    /// <param name="size">The length of the model's longest side on the pan, in metres.</param>
    static SceneObject AddGoodsModel(SceneObject pan, string modelName, float size, Vector3 offset)
    {
        var goods = new SceneObject(modelName, pan) { LocalPosition = panCentre + offset };
        var bounds = goods.Add<ModelView>(view => view.ModelName = modelName).Model.Bounds;
        goods.LocalScale = default;
        goods.TweenScale(new(size / bounds.LongestSide), seconds: 0.2f, Ease.BackOut);
        return goods;
    }

    /// <summary>Lets the beam swing around its target angle until it rests there.</summary>
    protected override void OnStep()
    {
        var angleLeft = targetAngle - beamAngle;
        var isAtRest = MathF.Abs(angleLeft) + MathF.Abs(beamSpeed) < 0.01f;
        if (isAtRest)
            return;

        // treats a long frame as a short one, because the beam would swing ever further with long steps
        const float maxStepSeconds = 0.05f;
        var stepSeconds = MathF.Min(World.Time.DeltaSeconds, maxStepSeconds);

        // the beam is pulled towards its target angle, and slowed down by friction
        var pull = angleLeft * SwingFrequency * SwingFrequency;
        var friction = beamSpeed * Damping;
        beamSpeed += (pull - friction) * stepSeconds;
        beamAngle += beamSpeed * stepSeconds;

        // the pans are turned back, so that they hang upright
        beam.LocalEulerAngles = new(0, 0, beamAngle);
        leftPan.LocalEulerAngles = rightPan.LocalEulerAngles = new(0, 0, -beamAngle);
    }
}
