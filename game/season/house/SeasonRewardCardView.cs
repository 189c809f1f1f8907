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

    /// <summary>Builds a room with a reward, the resident who replaces the collected reward, and the cord that closes the room.</summary>
    public static SeasonRewardCardView Build(SceneObject floor, string name, Vector2 position, Vector2 size, float giftSize = DefaultGiftSize)
    {
        var room = floor.AddChild(name).PinAt(Anchor.Centre, size: size, offset: position);

        // an invisible background, so that the player can tap anywhere in the room
        room.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return room.Add<SeasonRewardCardView>(card =>
        {
            card.resident = SeasonPassHouseResident.Build(room);
            card.BuildGift(room, giftSize);
            card.BuildCord(room, size);
            card.lockIcon = card.giftObject.AddIcon("lock").Object.PinAt(Anchor.TopRight, size: new(26), offset: new(8, 6));
            card.collectButton = room.Add<Button>(button => button.Clicked.Add(() => card.tapCallback(card))).AddClickSound();
        });
    }

    /// <summary>Builds the reward's picture with its amount, and a glow behind it.</summary>
    void BuildGift(SceneObject room, float giftSize)
    {
        var glowSize = giftSize * 2.3f;
        var glow = room.AddIcon("glow", glowSize);
        glow.Tint = Theme.GoldLight;
        glowObject = glow.Object.PinAt(Anchor.Centre, size: new(glowSize), offset: new(0, 2));

        giftObject = room.AddChild("gift").PinAt(Anchor.Centre, size: new(giftSize), offset: new(0, GiftOffset));
        giftObject.Add<CachedUiLayer>();
        rewardImage = giftObject.AddEmptyPicture(giftSize);
        rewardImage.FillParent();
        amountText = giftObject.AddEmptyText(Theme.CreateTextOnColour(20, Theme.DarkBrown) with { OutlineWidth = 2.6f });
        amountText.PinAt(Anchor.Bottom, size: new(120, 24), offset: new(0, -16));
    }

    /// <summary>Builds the cord that closes the room until the player has bought the pass.</summary>
    void BuildCord(SceneObject room, Vector2 roomSize)
    {
        var cordSize = new Vector2(roomSize.X * 0.8f, roomSize.Y * CordHeightFraction);
        var cord = room.AddPicture(Icons.GetModelPicture("season_cord-frame"), cordSize);
        cordObject = cord.Object.PinAt(Anchor.Bottom, size: cordSize, offset: new(0, 2));
    }

    /// <summary>Shows the reward of a level. <see cref="UpdateState"/> must be called after that.</summary>
    public void Fill(SeasonPassMilestone milestone, bool isPremium, Action<SeasonRewardCardView> onTapped)
    {
        seasonPassMilestone = milestone;
        this.isPremium = isPremium;
        tapCallback = onTapped;

        // this object may have been another room before, with a cord or a resident
        currentState = State.NONE;
        RemoveCord();
        resident.Object.IsActiveSelf = false;

        // until the player buys the pass, a cord closes the rooms with premium rewards, except the one with the final reward
        var hasCord = isPremium && !milestone.isLast && !CurrentSeason.PlayerPass.premium;
        cordObject.SetActive(hasCord);

        var reward = milestone.GetReward(isPremium, GameData.Get<RuntimePlayerSkinsScriptable>().Data);
        giftObject.SetActive(reward is not null);
        if (reward is null)
            return;

        rewardImage.Picture = RewardPictures.GetPicture(reward);
        amountText.Content = reward.value > 1 ? HelperConvertAndFormat.FormatNumber(reward.value) : "";
    }

    /// <summary>Returns the state of a reward, without regard to the lantern.</summary>
    public static State GetCardState(SeasonPassMilestone milestone, bool isPremium, PlayerSeasonPassData pass)
    {
        // the final reward can always be bought together with the pass
        if (milestone.isLast && !pass.premium)
            return State.CAN_BUY;
        if (!pass.HasUnlockedMilestone(milestone))
            return State.BLOCKED;
        if (isPremium && !pass.premium)
            return State.BLOCKED_BY_PREMIUM;

        return pass.HasCollectedReward(milestone, isPremium) ? State.COLLECTED : State.CAN_COLLECT;
    }

    /// <summary>Shows whether the reward is locked, can be collected, or is collected. In the last case a resident replaces it.</summary>
    /// <param name="isRoomLit">True if the lantern that marks the player's progress has passed the room.</param>
    public void UpdateState(bool isRoomLit)
    {
        var previousState = currentState;
        currentState = GetCardState(seasonPassMilestone, isPremium, CurrentSeason.PlayerPass);

        // the reward of a reached level stays locked until the lantern's animation has lit its room
        var hasReachedLevel = currentState is State.CAN_COLLECT or State.BLOCKED_BY_PREMIUM;
        if (hasReachedLevel && !isRoomLit)
            currentState = State.BLOCKED;

        ShowGift();

        // a lock marks each dark room, unless its reward is collected or can be bought
        lockIcon.SetActive(!isRoomLit && currentState == State.BLOCKED);
        ShowResident(hasJustCollected: previousState == State.CAN_COLLECT);
    }

    /// <summary>Shows a resident if the reward is collected, and otherwise hides the resident.</summary>
    void ShowResident(bool hasJustCollected)
    {
        if (currentState != State.COLLECTED)
        {
            resident.Object.SetActive(false);
            return;
        }

        // each room of the house has a number of its own, which decides who lives there
        var roomNumber = seasonPassMilestone.level * 2 + (isPremium ? 1 : 0);
        resident.MoveIn(roomNumber, isAnimated: hasJustCollected, comesFromRight: !isPremium);
    }

    /// <summary>Shows the reward until it is collected: with a glow if it is available, and darkened if it is locked.</summary>
    void ShowGift()
    {
        var isAvailable = currentState is State.CAN_COLLECT or State.CAN_BUY;
        var isLocked = currentState == State.BLOCKED;
        giftObject.SetActive(currentState != State.COLLECTED);
        giftObject.Rect!.AnchoredPosition = new(0, GiftOffset);

        // the final reward of the season glows even while it is locked, and is never darkened
        var isFinalReward = seasonPassMilestone.isLast;
        glowObject.SetActive(isAvailable || (isLocked && isFinalReward));
        rewardImage.Tint = isLocked && !isFinalReward ? lockedTint : Colour.White;
    }

    /// <summary>Plays the animation in which the cord that closes the room falls off, after the player has bought the pass.</summary>
    /// <param name="delaySeconds">Time before the animation begins.</param>
    public void AnimateCordFall(float delaySeconds)
    {
        // the cord becomes flatter and flatter, until it lies on the floor
        var scaleOnFloor = new Vector3(1, 0.02f, 1);
        var fall = cordObject.TweenScale(scaleOnFloor, CordFallSeconds, Ease.QuadIn, delaySeconds);
        fall.OnEnd = () =>
        {
            // the player may have left the page meanwhile
            if (cordObject.IsActiveInHierarchy)
            {
                HelperCore.TriggerAudio("season_cord");

                // sparks show which rewards the player can collect now
                if (currentState == State.CAN_COLLECT)
                    Object.ThrowSparks(giftObject.Position, Theme.GoldLight, distance: 90);
            }

            RemoveCord();
        };
    }

    /// <summary>Removes the cord that closes the room, without an animation.</summary>
    public void RemoveCord()
    {
        World.Tweens.Kill(cordObject);
        cordObject.LocalScale = Vector3.One;
        cordObject.IsActiveSelf = false;
    }

    /// <summary>Moves the room's reward or its resident. Must be called in each frame in which the room is visible.</summary>
    public void UpdateAnimation(float animationSeconds)
    {
        if (currentState == State.CAN_COLLECT)
        {
            // the reward jumps, and rests on the floor between two jumps. The rewards of different levels jump at different times
            var jump = MathF.Sin(animationSeconds * 5 + seasonPassMilestone.level);
            var height = MathF.Max(0, jump) * HopHeight;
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
