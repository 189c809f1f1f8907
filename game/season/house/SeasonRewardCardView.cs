namespace Vantor.UI;

/// <summary>
/// A room in the season's house with a reward: the free one on the left, the premium one on the right. A resident moves in once the reward has been collected.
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

    /// <summary>True while a cord closes the room. After the purchase of the pass it stays until the animation removes it.</summary>
    bool hasCord;

    public static SeasonRewardCardView Build(SceneObject floor, string name, Vector2 spot, Vector2 size, float giftSize = Gift)
    {
        var room = floor.Child(name).PinAt(new(0.5f), size, spot);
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

    public void Fill(SeasonPassMilestone milestone, bool isPremium, Action<SeasonRewardCardView> tapped)
    {
        (seasonPassMilestone, this.isPremium, this.tapped, currentState) = (milestone, isPremium, tapped, State.NONE);
        // the cell may have shown another room before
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

    /// <param name="isBright">True if the lantern has passed the floor.</param>
    public void UpdateState(bool isBright)
    {
        var pass = CurrentSeason.Pass;
        var state = GetCardState(seasonPassMilestone, isPremium, pass);
        // the reward can't be collected until the lantern has arrived, even if the points are sufficient
        if (!isBright && state is State.CAN_COLLECT or State.BLOCKED_BY_PREMIUM)
            state = State.BLOCKED;
        var hasMovedIn = state == State.COLLECTED && currentState is State.CAN_COLLECT;
        currentState = state;
        gift.SetActive(state != State.COLLECTED);
        // the last reward also glows while it is locked
        var shines = state is State.CAN_COLLECT or State.CAN_BUY || state == State.BLOCKED && seasonPassMilestone.isLast;
        glow.SetActive(shines);
        lockIcon.SetActive(state == State.BLOCKED && !isBright);
        cord.SetActive(hasCord);
        picture.Tint = state == State.BLOCKED && !shines ? night : Colour.White;
        gift.Rect!.AnchoredPosition = new(0, GiftRise);
        if (state == State.COLLECTED)
            resident.MoveIn(seasonPassMilestone.level * 2 + (isPremium ? 1 : 0), comesNow: hasMovedIn);
        else
            resident.Object.SetActive(false);
    }

    /// <summary>Animates the cord that falls after the purchase of the pass. The delay is in seconds.</summary>
    public void AnimateCord(float delay) => cord.TweenScale(new(1, 0.02f, 1), CordTime, Ease.QuadIn, delay).OnEnd = () =>
    {
        RemoveCord();
        HelperCore.TriggerAudio("season_cord");
    };

    /// <summary>Removes the cord at once.</summary>
    public void RemoveCord()
    {
        World.Tweens.Kill(cord);
        (cord.LocalScale, cord.ActiveSelf, hasCord) = (Vector3.One, false, false);
    }

    /// <summary>Animates the reward or the resident. Called only for visible rooms.</summary>
    public void Animate(float now)
    {
        if (currentState == State.CAN_COLLECT)
        {
            var hop = MathF.Max(0, MathF.Sin(now * 5 + seasonPassMilestone.level)) * Hop;
            gift.Rect!.AnchoredPosition = new(0, GiftRise + hop);
        }
        else if (currentState == State.COLLECTED)
            resident.Animate(now);
    }
}
