namespace Vantor.UI;

/// <summary>
/// A room in the season's house, which contains the free or the premium reward of a level. When the player has collected the reward, a resident moves in.
/// </summary>
public sealed class SeasonRewardCardView : Component
{
    const float DefaultGiftSize = 62, HopHeight = 9, GiftOffset = 14, CordHeightFraction = 0.36f, CordFallSeconds = 0.3f;

    static readonly Colour lockedTint = new(0.62f, 0.66f, 0.85f);

    public Button collectButton = null!;
    public SceneObject giftObject = null!, cordObject = null!, lockIcon = null!, glowObject = null!;
    public Image rewardImage = null!;
    public Text amountText = null!;
    public SeasonPassHouseResident resident = null!;

    public SeasonPassMilestone seasonPassMilestone { get; private set; } = null!;
    public bool isPremium { get; private set; }
    public State currentState { get; private set; } = State.NONE;

    Action<SeasonRewardCardView> tapCallback = null!;

    /// <summary>True while a cord closes the room, because the player hasn't bought the pass. After the purchase, an animation removes the cord.</summary>
    bool hasCord;

    public static SeasonRewardCardView Build(SceneObject floor, string name, Vector2 position, Vector2 size, float giftSize = DefaultGiftSize)
    {
        var room = floor.AddChild(name).PinAt(Anchor.Centre, size: size, offset: position);
        room.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return room.Add<SeasonRewardCardView>(card =>
        {
            card.resident = SeasonPassHouseResident.Build(room);
            card.glowObject = room.AddIcon("glow", giftSize * 2.3f).Object.PinAt(Anchor.Centre, size: new(giftSize * 2.3f), offset: new(0, 2));
            card.glowObject.Get<Image>()!.Tint = Theme.GoldLight;
            card.giftObject = room.AddChild("gift").PinAt(Anchor.Centre, size: new(giftSize), offset: new(0, GiftOffset));
            card.giftObject.Add<CachedUiLayer>();
            card.rewardImage = card.giftObject.AddEmptyPicture(giftSize);
            card.rewardImage.FillParent();
            card.amountText = card.giftObject.AddEmptyText(Theme.TextOnPicture with { FontSize = 18 });
            card.amountText.PinAt(Anchor.Bottom, size: new(120, 24), offset: new(0, -16));
            card.cordObject = room.AddPicture(Icons.GetPortrait("season_cord-frame"), new Vector2(size.X * 0.8f, size.Y * CordHeightFraction)).Object
                .PinAt(Anchor.Bottom, size: new(size.X * 0.8f, size.Y * CordHeightFraction), offset: new(0, 2));
            card.lockIcon = card.giftObject.AddIcon("lock").Object.PinAt(Anchor.TopRight, size: new(26), offset: new(8, 6));
            card.collectButton = room.Add<Button>(button => button.Clicked.Add(() => card.tapCallback(card))).AddClickSound();
        });
    }

    public void Fill(SeasonPassMilestone milestone, bool isPremium, Action<SeasonRewardCardView> onTapped)
    {
        seasonPassMilestone = milestone;
        this.isPremium = isPremium;
        this.tapCallback = onTapped;
        currentState = State.NONE;

        // removes the cord that closed the entrance of the previous room, because this object is reused for another room
        RemoveCord();
        hasCord = isPremium && !milestone.isLast && !CurrentSeason.PlayerPass.premium;
        resident.Object.IsActiveSelf = false;
        var reward = milestone.GetReward(isPremium, GameData.Get<RuntimePlayerSkinsScriptable>().Data);
        giftObject.SetActive(reward is not null);
        if (reward is null)
            return;

        rewardImage.Picture = RewardPictures.GetPicture(reward);
        amountText.Content = reward.value > 1 ? HelperConvertAndFormat.FormatNumber(reward.value) : "";
    }

    public static State GetCardState(SeasonPassMilestone milestone, bool isPremium, PlayerSeasonPassData pass)
    {
        if (milestone.isLast && !pass.premium)
            return State.CAN_BUY;
        if (!pass.HasUnlockedMilestone(milestone))
            return State.BLOCKED;
        if (isPremium && !pass.premium)
            return State.BLOCKED_BY_PREMIUM;

        return pass.HasCollectedReward(milestone, isPremium) ? State.COLLECTED : State.CAN_COLLECT;
    }

    /// <param name="isBright">True if the room is lit, because the lantern that marks the player's progress has passed it.</param>
    public void UpdateState(bool isBright)
    {
        var pass = CurrentSeason.PlayerPass;
        var state = GetCardState(seasonPassMilestone, isPremium, pass);

        // a reward can be collected only after the lantern's animation has lit the room that contains the reward
        if (!isBright && state is State.CAN_COLLECT or State.BLOCKED_BY_PREMIUM)
            state = State.BLOCKED;
        var hasMovedIn = state == State.COLLECTED && currentState is State.CAN_COLLECT;
        currentState = state;
        giftObject.SetActive(state != State.COLLECTED);

        // the final reward of the season also glows while it is locked
        var hasGlow = state is State.CAN_COLLECT or State.CAN_BUY || state == State.BLOCKED && seasonPassMilestone.isLast;
        glowObject.SetActive(hasGlow);
        lockIcon.SetActive(state == State.BLOCKED && !isBright);
        cordObject.SetActive(hasCord);
        rewardImage.Tint = state == State.BLOCKED && !hasGlow ? lockedTint : Colour.White;
        giftObject.Rect!.AnchoredPosition = new(0, GiftOffset);
        if (state == State.COLLECTED)
            resident.MoveIn(seasonPassMilestone.level * 2 + (isPremium ? 1 : 0), isAnimated: hasMovedIn);
        else
            resident.Object.SetActive(false);
    }

    /// <summary>Plays the animation in which the cord that closes the room falls off, after the player has bought the pass.</summary>
    /// <param name="delaySeconds">Time before the animation begins.</param>
    public void AnimateCordFall(float delaySeconds) => cordObject.TweenScale(new(1, 0.02f, 1), CordFallSeconds, Ease.QuadIn, delaySeconds).OnEnd = () =>
    {
        RemoveCord();
        HelperCore.TriggerAudio("season_cord");
    };

    /// <summary>Removes the cord that closes the room, without an animation.</summary>
    public void RemoveCord()
    {
        World.Tweens.Kill(cordObject);
        cordObject.LocalScale = Vector3.One;
        cordObject.IsActiveSelf = false;
        hasCord = false;
    }

    /// <summary>Moves the room's reward or its resident. Must be called in each frame in which the room is visible.</summary>
    public void UpdateAnimation(float animationSeconds)
    {
        if (currentState == State.CAN_COLLECT)
        {
            var height = MathF.Max(0, MathF.Sin(animationSeconds * 5 + seasonPassMilestone.level)) * HopHeight;
            giftObject.Rect!.AnchoredPosition = new(0, GiftOffset + height);
        }
        else if (currentState == State.COLLECTED)
            resident.UpdateAnimation(animationSeconds);
    }

    public enum State
    {
        NONE = -1,
        CAN_COLLECT = 0,
        COLLECTED = 1,
        BLOCKED = 2,
        BLOCKED_BY_PREMIUM = 3,
        CAN_BUY = 4,
    }
}
