namespace Vantor.UI;

/// <summary>
/// A room in the season's house, which contains the free or the premium reward of a level. When the player has collected the reward, a resident moves in.
/// </summary>
public sealed class SeasonRewardCardView : Component
{
    public enum State
    {
        NONE = -1,
        CAN_COLLECT = 0,
        COLLECTED = 1,
        BLOCKED = 2,
        BLOCKED_BY_PREMIUM = 3,
        CAN_BUY = 4,
    }

    const float Gift = 62, Hop = 9, GiftRise = 14, CordShare = 0.36f, CordTime = 0.3f;

    static readonly Colour night = new(0.62f, 0.66f, 0.85f);

    public Button collectButton = null!;
    public SceneObject gift = null!, cord = null!, lockIcon = null!, glow = null!;
    public Image picture = null!;
    public Text amount = null!;
    public SeasonHouseResident resident = null!;

    public SeasonPassMilestone seasonPassMilestone { get; private set; } = null!;
    public bool isPremium { get; private set; }
    public State currentState { get; private set; } = State.NONE;

    Action<SeasonRewardCardView> tapped = null!;

    /// <summary>True while a cord closes the room, because the player hasn't bought the pass. After the purchase, an animation removes the cord.</summary>
    bool hasCord;

    public static SeasonRewardCardView Build(SceneObject floor, string name, Vector2 position, Vector2 size, float giftSize = Gift)
    {
        var room = floor.Child(name).PinAt(new(0.5f), size, position);
        room.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return room.Add<SeasonRewardCardView>(card =>
        {
            card.resident = SeasonHouseResident.Build(room);
            card.glow = room.Icon("glow", giftSize * 2.3f).Object.PinAt(new(0.5f), new(giftSize * 2.3f), new(0, 2));
            card.glow.Get<Image>()!.Tint = Theme.GoldLight;
            card.gift = room.Child("gift").PinAt(new(0.5f), new(giftSize), new(0, GiftRise));
            card.gift.Add<TextureLayer>();
            card.picture = card.gift.Picture(null, giftSize);
            card.picture.Object.FillParent();
            card.amount = card.gift.Text("", Theme.TextOnPicture with { Size = 18 });
            card.amount.Object.PinAt(new(0.5f, 0), new(120, 24), new(0, -16));
            card.cord = room.Picture(Icons.Portrait("season_cord-frame"), new Vector2(size.X * 0.8f, size.Y * CordShare)).Object
                .PinAt(new(0.5f, 0), new(size.X * 0.8f, size.Y * CordShare), new(0, 2));
            card.lockIcon = card.gift.Icon("lock").Object.PinAt(new(1, 1), new(26), new(8, 6));
            card.collectButton = room.Add<Button>(button => button.Clicked.Add(() => card.tapped(card))).AddClickSound();
        });
    }

    public void Fill(SeasonPassMilestone milestone, bool isPremium, Action<SeasonRewardCardView> onTapped)
    {
        (seasonPassMilestone, this.isPremium, this.tapped, currentState) = (milestone, isPremium, onTapped, State.NONE);
        // removes the cord of the room that this object showed before, because the objects are reused
        RemoveCord();
        hasCord = isPremium && !milestone.isLast && !CurrentSeason.Pass.premium;
        resident.Object.ActiveSelf = false;
        var reward = milestone.GetReward(isPremium, DataContainers.Get<RuntimePlayerSkinsScriptable>().Data);
        gift.SetActive(reward is not null);
        if (reward is null)
            return;
        picture.Picture = RewardPictures.GetPicture(reward);
        amount.Content = reward.value > 1 ? HelperConvertAndFormat.FormatNumber(reward.value) : "";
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

    /// <param name="isBright">True if the room's floor is lit, because the lantern has passed it.</param>
    public void UpdateState(bool isBright)
    {
        var pass = CurrentSeason.Pass;
        var state = GetCardState(seasonPassMilestone, isPremium, pass);
        // blocks the reward until the lantern has reached the floor, even if the player already has enough points
        if (!isBright && state is State.CAN_COLLECT or State.BLOCKED_BY_PREMIUM)
            state = State.BLOCKED;
        var hasMovedIn = state == State.COLLECTED && currentState is State.CAN_COLLECT;
        currentState = state;
        gift.SetActive(state != State.COLLECTED);
        // the final reward of the season also glows while it is locked
        var hasGlow = state is State.CAN_COLLECT or State.CAN_BUY || state == State.BLOCKED && seasonPassMilestone.isLast;
        glow.SetActive(hasGlow);
        lockIcon.SetActive(state == State.BLOCKED && !isBright);
        cord.SetActive(hasCord);
        picture.Tint = state == State.BLOCKED && !hasGlow ? night : Colour.White;
        gift.Rect!.AnchoredPosition = new(0, GiftRise);
        if (state == State.COLLECTED)
            resident.MoveIn(seasonPassMilestone.level * 2 + (isPremium ? 1 : 0), isAnimated: hasMovedIn);
        else
            resident.Object.SetActive(false);
    }

    /// <summary>Lets the cord fall, after the player has bought the pass.</summary>
    /// <param name="delaySeconds">Time before the animation begins.</param>
    public void AnimateCord(float delaySeconds) => cord.TweenScale(new(1, 0.02f, 1), CordTime, Ease.QuadIn, delaySeconds).OnEnd = () =>
    {
        RemoveCord();
        HelperCore.TriggerAudio("season_cord");
    };

    /// <summary>Removes the cord without an animation.</summary>
    public void RemoveCord()
    {
        World.Tweens.Kill(cord);
        (cord.LocalScale, cord.ActiveSelf, hasCord) = (Vector3.One, false, false);
    }

    /// <summary>Moves the room's reward or its resident. Must be called in each frame in which the room is visible.</summary>
    public void Animate(float time)
    {
        if (currentState == State.CAN_COLLECT)
        {
            var height = MathF.Max(0, MathF.Sin(time * 5 + seasonPassMilestone.level)) * Hop;
            gift.Rect!.AnchoredPosition = new(0, GiftRise + height);
        }
        else if (currentState == State.COLLECTED)
            resident.Animate(time);
    }
}
