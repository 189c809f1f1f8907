namespace Vantor;

/// <summary>A stall of the flea market: its tent, its owner behind the table, and the scales on the table.</summary>
public sealed class FleaMarketStall : Component
{
    const float OwnerScale = 0.9f, TurnSpeed = 7;

    int stallNumber;
    ModelView tent = null!;
    ModelView? owner;
    SceneObject handshake = null!;
    float ownerAngle, targetOwnerAngle;
    double handshakeEndTime;

    public FleaMarketScales weighingScales { get; private set; } = null!;

    /// <summary>
    /// The point for the stall's label: in front of the table, above the roof in the back row, or at the top of the post of a locked stall.
    /// </summary>
    public SceneObject LabelPoint { get; private set; } = null!;

    /// <summary>The point beside which the speech bubble of the stall's owner is shown.</summary>
    public SceneObject SpeechBubblePoint { get; private set; } = null!;

    /// <summary>True for a stall in the back row.</summary>
    public bool IsInBackRow { get; private set; }

    public static FleaMarketStall Build(SceneObject parent, int stallNumber, Vector3 position, float angleInDegrees, bool isInBackRow)
    {
        var stall = new SceneObject($"stall {stallNumber}", parent) { LocalPosition = position, LocalEulerAngles = new(0, angleInDegrees, 0) };
        return stall.Add<FleaMarketStall>(component =>
        {
            component.stallNumber = stallNumber;
            component.IsInBackRow = isInBackRow;
            component.tent = new SceneObject("tent", stall).Add<ModelView>();
            component.weighingScales =
                new SceneObject("scales", stall) { LocalPosition = new(-0.46f, 0.98f, 0.42f), LocalScale = new(0.8f) }.Add<FleaMarketScales>();
            component.LabelPoint = new SceneObject("sign", stall);
            component.SpeechBubblePoint = new SceneObject("mouth", stall) { LocalPosition = new(0.82f, 1.72f, -0.4f) };
            component.handshake = new SceneObject("handshake", stall)
            {
                LocalPosition = new(0.34f, 1.26f, 0.95f),
                LocalScale = new(0.55f),
                IsActiveSelf = false,
            };
            component.handshake.Add<ModelView>(static view => view.ModelName = "flea_handshake");
            new SceneObject("lantern", stall) { LocalPosition = new(-1.1f, 1.9f, 0.4f) }
                .Add<Lamp>(static lamp => (lamp.Intensity, lamp.LightRadius) = (0.7f, 3.2f));
        });
    }

    /// <param name="isUnlocked">True if the player has unlocked this stall. The tent of a locked stall is rolled up.</param>
    /// <param name="offer">The goods that the owner offers; null if the offer is over.</param>
    public void ShowStall(bool isUnlocked, CharacterType character, FleaMarketBagainOfferData? offer)
    {
        tent.ModelName = isUnlocked ? $"flea_tent_{stallNumber}" : "flea_tent_closed";
        LabelPoint.LocalPosition = !isUnlocked ? new(0, 2.35f, -0.46f) : IsInBackRow ? new(0, 3.5f, 0) : new(0, 0.52f, 0.85f);
        weighingScales.Object.SetActive(isUnlocked && offer is not null);
        weighingScales.ShowStallOwnerGoods(offer is null ? "" : GetGoodsModelName(offer));
        if (owner is null && offer is not null)
            owner = new SceneObject("owner", Object) { LocalPosition = new(0.42f, 0, -0.42f), LocalScale = new(OwnerScale) }.Add<ModelView>(view =>
                (view.ModelName, view.MovesConstantly) = ($"character_{character}".ToLowerInvariant(), true));
        owner?.Object.SetActive(offer is not null);
        ShowOwnerMood(ExpressionType.NEUTRAL);
        weighingScales.SetBalance(0);
    }

    public static string GetGoodsModelName(FleaMarketBagainOfferData goods) => goods.Currency switch
    {
        CurrencyType.ITEM => ModelLibrary.Shared.ContainsModel(goods.bargainSubType) ? goods.bargainSubType : "box_collection",
        CurrencyType.SC => "flea_coins",
        var material => $"material_{material}".ToLowerInvariant(),
    };

    /// <summary>Turns the owner towards the player and shows the owner's mood.</summary>
    public void ShowOwnerMood(ExpressionType mood)
    {
        targetOwnerAngle = 0;
        owner?.ModelStateName = mood == ExpressionType.NEUTRAL ? "" : $"{mood}".ToLowerInvariant();
    }

    public void TurnOwnerAway() => targetOwnerAngle = 160;

    public void PlayHandshake(float durationSeconds)
    {
        handshakeEndTime = World.Time.ScaledSeconds + durationSeconds;
        handshake.SetActive(true);
    }

    protected override void OnStep()
    {
        if (handshake.IsActiveSelf)
        {
            handshake.LocalEulerAngles = new(0, 0, 9 * MathF.Sin(World.Time.AnimationSeconds * 19));
            handshake.SetActive(World.Time.ScaledSeconds < handshakeEndTime);
        }

        if (owner is null || MathF.Abs(targetOwnerAngle - ownerAngle) < 0.1f)
            return;

        ownerAngle += (targetOwnerAngle - ownerAngle) * MathF.Min(1, TurnSpeed * World.Time.DeltaSeconds);
        owner.Object.LocalEulerAngles = new(0, ownerAngle, 0);
    }
}
