namespace Vantor;

/// <summary>A stall of the flea market: its tent, its seller behind the table, and the scales on the table.</summary>
public sealed class FleaMarketStall : Component
{
    const float SellerScale = 0.9f, ScalesScale = 0.7f, TurnSpeed = 7, WalkSpeed = 2.4f;

    /// <summary>How long a seller stays at the table after the offer is over. Meanwhile, the camera moves away.</summary>
    const float LeavingDelaySeconds = 0.3f;

    /// <summary>The way on which the seller leaves: from the table around the side of the tent, until the back of the tent hides the seller.</summary>
    static readonly Vector3[] wayOut = [new(0.5f, 0, -0.42f), new(2.15f, 0, -0.42f), new(2.15f, 0, -1.8f), new(0.6f, 0, -1.8f)];

    /// <summary>The section of <see cref="wayOut"/> that ends behind the tent.</summary>
    static readonly int lastWaySection = wayOut.Length - 2;

    /// <summary>The middle of the hand that the seller holds out, relative to the seller.</summary>
    static readonly Vector3 handPosition = new(-0.2f, 1.41f, 0.74f);

    /// <summary>The place behind the table where the seller puts the player's things, relative to the stall.</summary>
    static readonly Vector3 placeBehindTable = new(0.05f, 0.5f, -0.35f);

    int stallNumber;
    ModelView tent = null!;
    ModelView? seller;
    PersonPosture? sellerPosture;

    /// <summary>The direction in which the seller looks, in degrees. 0 is towards the player.</summary>
    float sellerAngle, targetSellerAngle;
    double refusalTime = double.MinValue, offerEndTime;

    /// <summary>True while there is an offer. The seller stays at the table until it is over.</summary>
    bool hasOffer;

    /// <summary>False until the player sees the stall for the first time.</summary>
    bool hasBeenShown;

    /// <summary>The section of <see cref="wayOut"/> on which the seller is: 0 is between the first two points, 1 between the next two.</summary>
    int waySection;
    float walkedMetres;

    public FleaMarketScales weighingScales { get; private set; } = null!;

    /// <summary>
    /// The point for the stall's label: in front of the table, above the roof in the back row, or at the top of the post of a locked stall.
    /// </summary>
    public SceneObject LabelPoint { get; private set; } = null!;

    /// <summary>The point beside which the seller's speech balloon is shown.</summary>
    public SceneObject SpeechBalloonPoint { get; private set; } = null!;

    /// <summary>True for a stall in the back row.</summary>
    public bool IsInBackRow { get; private set; }

    /// <summary>The position of the middle of the stall's row. The smaller it is, the farther away is the row.</summary>
    public float RowZ { get; set; }

    /// <summary>Builds a stall. The room places it.</summary>
    public static FleaMarketStall Build(SceneObject parent, int stallNumber, bool isInBackRow)
    {
        var root = new SceneObject($"stall {stallNumber}", parent);
        return root.Add<FleaMarketStall>(stall =>
        {
            stall.stallNumber = stallNumber;
            stall.IsInBackRow = isInBackRow;
            stall.BuildParts(root);
        });
    }

    /// <summary>Builds everything except the seller, who appears with the first offer.</summary>
    void BuildParts(SceneObject root)
    {
        tent = new SceneObject("tent", root).Add<ModelView>();
        var scales = new SceneObject("scales", root) { LocalPosition = new(-0.66f, 0.98f, 0.42f), LocalScale = new(ScalesScale) };
        weighingScales = scales.Add<FleaMarketScales>();

        // ShowStall moves the point for the label, depending on whether the stall is locked
        LabelPoint = new SceneObject("sign", root);
        SpeechBalloonPoint = new SceneObject("mouth", root) { LocalPosition = new(0.82f, 1.72f, -0.4f) };
        AddLantern(root);
    }

    static void AddLantern(SceneObject root)
    {
        var lantern = new SceneObject("lantern", root) { LocalPosition = new(-1.1f, 1.9f, 0.4f) };
        lantern.Add<Lamp>(static lamp =>
        {
            lamp.Intensity = 0.7f;
            lamp.LightRadius = 3.2f;
        });
    }

    /// <param name="isUnlocked">True if the player has unlocked this stall. The tent of a locked stall is rolled up.</param>
    /// <param name="goods">The goods that the seller offers; null if the offer is over.</param>
    public void ShowStall(bool isUnlocked, CharacterType character, FleaMarketBagainOfferData? goods)
    {
        tent.ModelName = isUnlocked ? $"flea_tent_{stallNumber}" : "flea_tent_closed";
        LabelPoint.LocalPosition = GetLabelPosition(isUnlocked);
        weighingScales.Object.SetActive(isUnlocked);

        var goodsModelName = goods is null ? "" : GetGoodsModelName(goods);
        var haveGoodsChanged = weighingScales.SellerModelName != goodsModelName;
        if (haveGoodsChanged)
            weighingScales.ReplaceSellerGoods(goodsModelName);

        if (goods is null)
            EndOffer();
        else
            StartOffer(character);

        // what the player has put onto the scales was meant for the old goods
        if (haveGoodsChanged)
            ClearPlayerOffer();
        hasBeenShown = true;
    }

    /// <summary>Shows the seller: at the table when the player comes to the flea market. If the offer begins later, OnStep lets the seller walk to the table.
    /// </summary>
    void StartOffer(CharacterType character)
    {
        hasOffer = true;
        if (seller is null)
        {
            seller = AddSeller(character, isAtTable: !hasBeenShown);
            sellerPosture = new(seller);
        }

        seller.Object.SetActive(true);
    }

    /// <summary>Stores when the offer has ended. A moment later, OnStep lets the seller leave.</summary>
    void EndOffer()
    {
        if (hasOffer)
            offerEndTime = World.Time.ScaledSeconds;
        hasOffer = false;
    }

    /// <summary>Shows that the player offers nothing at this stall: the seller is calm, and the player's pan is empty.</summary>
    public void ClearPlayerOffer()
    {
        ShowSellerMood(ExpressionType.NEUTRAL);
        weighingScales.ShowPlayerGoods([]);
        weighingScales.SetBalance(playerToSellerValueRatio: 0);
    }

    Vector3 GetLabelPosition(bool isUnlocked)
    {
        if (!isUnlocked)
            return new(0, 2.35f, -0.46f);
        return IsInBackRow ? new(0, 3.5f, 0) : new(0, 0.52f, 0.85f);
    }

    /// <param name="isAtTable">False if the seller still has to come, and therefore starts behind the tent.</param>
    ModelView AddSeller(CharacterType character, bool isAtTable)
    {
        waySection = isAtTable ? 0 : lastWaySection;
        var position = isAtTable ? wayOut[0] : wayOut[^1];
        var sellerObject = new SceneObject("seller", Object) { LocalPosition = position, LocalScale = new(SellerScale) };
        return sellerObject.Add<ModelView>(view =>
        {
            view.ModelName = $"character_{character}".ToLowerInvariant();
            view.MovesConstantly = true;
        });
    }

    public static string GetGoodsModelName(FleaMarketBagainOfferData goods) => goods.Currency switch
    {
        CurrencyType.ITEM => ModelLibrary.Shared.ContainsModel(goods.bargainSubType) ? goods.bargainSubType : "box_collection",
        CurrencyType.SC => "flea_coins",
        var material => $"material_{material}".ToLowerInvariant(),
    };

    /// <summary>Turns the seller towards the player and shows the seller's mood.</summary>
    public void ShowSellerMood(ExpressionType mood)
    {
        targetSellerAngle = 0;
        SellerMood = mood;
        sellerPosture?.ChangeTo(mood == ExpressionType.NEUTRAL ? "" : $"{mood}".ToLowerInvariant());
    }

    /// <summary>Lets the seller refuse an offer by turning to the left and to the right a few times.</summary>
    public void ShakeSellersHead() => refusalTime = World.Time.ScaledSeconds;

    /// <summary>True while the seller is at the table or on the way out.</summary>
    public bool IsSellerVisible => seller is { Object.IsActiveSelf: true };

    /// <summary>What the seller's face shows about the player's offer.</summary>
    public ExpressionType SellerMood { get; private set; } = ExpressionType.NEUTRAL;

    /// <summary>Lets the seller turn to the scales and hold out a hand.</summary>
    public void ReachForScales()
    {
        targetSellerAngle = -50;
        sellerPosture?.ChangeTo("act_deal");
    }

    /// <summary>Lets the seller take the things that the player has put onto the scales, and put them behind the table.</summary>
    public void TakePlayerGoods()
    {
        if (seller is null)
            return;

        var hand = Vector3.Transform(handPosition, seller.Object.LocalToWorld);
        weighingScales.AnimateGoodsToSeller(hand, Vector3.Transform(placeBehindTable, Object.LocalToWorld));
    }

    protected override void OnStep()
    {
        if (seller is null)
            return;

        // with an offer, the seller walks until the table is reached. Without one, the seller walks away, and is hidden at the end of the way
        var isAtTable = seller.Object.LocalPosition == wayOut[0];
        var isLeaving = seller.Object.IsActiveSelf && World.Time.ScaledSeconds > offerEndTime + LeavingDelaySeconds;
        var isWalking = hasOffer ? !isAtTable : isLeaving;
        if (isWalking)
            MoveSeller(seller);
        TurnSeller(seller);
        sellerPosture!.Update();
    }

    /// <summary>Moves the seller a little further to the table if there is an offer, otherwise away from it.</summary>
    void MoveSeller(ModelView seller)
    {
        var position = seller.Object.LocalPosition with { Y = 0 };
        var nextCorner = hasOffer ? wayOut[waySection] : wayOut[waySection + 1];
        var wayToCorner = nextCorner - position;
        var metres = WalkSpeed * World.Time.DeltaSeconds;
        if (wayToCorner.Length() <= metres)
        {
            seller.Object.LocalPosition = nextCorner;
            PassCorner(seller);
            return;
        }

        // the body rises a little in each step. A smaller person takes more steps
        walkedMetres += metres / SellerScale;
        var height = seller.MoveLegs(walkedMetres);
        seller.Object.LocalPosition = position + Vector3.Normalize(wayToCorner) * metres + new Vector3(0, height, 0);
        targetSellerAngle = MathF.Atan2(wayToCorner.X, wayToCorner.Z) * 180 / MathF.PI;
    }

    /// <summary>Called when the seller has reached the end of a section of the way. The seller then enters the next one, or stops at the table, or disappears
    /// behind the tent.</summary>
    void PassCorner(ModelView seller)
    {
        var isAtTable = hasOffer && waySection == 0;
        var isBehindTent = !hasOffer && waySection == lastWaySection;
        if (isAtTable)
        {
            // stands still, and looks at the player
            seller.MoveLegs(0);
            targetSellerAngle = 0;
        }
        else if (isBehindTent)
            seller.Object.SetActive(false);
        else
            waySection += hasOffer ? -1 : 1;
    }

    /// <summary>Turns the seller a little further towards the target angle. The seller always sways a little.</summary>
    void TurnSeller(ModelView seller)
    {
        sellerAngle += (targetSellerAngle - sellerAngle) * MathF.Min(1, TurnSpeed * World.Time.DeltaSeconds);

        // the number of the stall is added, so that the sellers don't all move in the same way
        const float maxSwayAngle = 4, maxLeanAngle = 1.5f;
        var time = World.Time.AnimationSeconds + stallNumber;
        var swayAngle = maxSwayAngle * MathF.Sin(time * 1.1f);
        var leanAngle = maxLeanAngle * MathF.Sin(time * 1.7f);
        seller.Object.LocalEulerAngles = new(leanAngle, sellerAngle + swayAngle + GetRefusalAngle(), 0);
    }

    /// <summary>Returns how far a seller who has just refused an offer is turned to the side, in degrees.</summary>
    float GetRefusalAngle()
    {
        const float seconds = 1.2f, turns = 2, maxAngle = 36;
        var progress = (float)(World.Time.ScaledSeconds - refusalTime) / seconds;
        return progress < 1 ? maxAngle * (1 - progress) * MathF.Sin(progress * turns * MathF.Tau) : 0;
    }
}
