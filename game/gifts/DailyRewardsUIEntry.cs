namespace Vantor.UI;

/// <summary>
/// The gift of one day in the popup with the daily gifts. Today's gift hops, a collected gift is faint and dark, and a sleeping cat lies beside a missed one.
/// </summary>
public sealed class DailyRewardsUIEntry : Component
{
    const string DAY_LOCALIZATION = "daily_reward_day";
    const float GiftSize = 92, HopHeight = 12, OffsetBesideCat = 42;

    static readonly Colour collectedTint = new(0.25f, 0.2f, 0.16f, 0.28f);

    public SceneObject giftObject = null!, currentDayVisual = null!, collectedVisual = null!,
        catObject = null!, adOldRewardsButton = null!, tagCollectOthersFirst = null!;
    public Image itemIconImage = null!;
    public Text txtDay = null!, txtRewardAmount = null!, txtAdOldReward = null!;
    public TimerUI timerUI = null!;

    DailyRewardsPopup controller = null!;
    DailyRewardEntry thisReward = null!;

    public bool hasCollectButton { get; private set; }
    public bool hasAdButton { get; private set; }
    public bool hasAdOldRewardsButton { get; private set; }

    static Picture? SleepingCat => Icons.GetPortrait("gift_cat");

    public static DailyRewardsUIEntry Build(SceneObject parent, Vector2 position, bool isLastDay)
    {
        var step = parent.AddChild("step").PinAt(Anchor.Bottom, size: new(GiftSize + 40, GiftSize + 50), offset: position);
        step.Rect!.Pivot = new(0.5f, 0);
        step.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return step.Add<DailyRewardsUIEntry>(entry =>
        {
            var glow = step.AddIcon("glow", GiftSize * 2.2f);
            entry.currentDayVisual = glow.Object.PinAt(Anchor.Bottom, size: new(GiftSize * 2.2f), offset: new(0, -GiftSize * 0.6f));
            glow.Tint = Theme.GoldLight;
            entry.giftObject = step.AddChild("gift").PinAt(Anchor.Bottom, size: new(GiftSize));
            entry.giftObject.Add<CachedUiLayer>();
            entry.itemIconImage = entry.giftObject.AddPicture(null, GiftSize);
            entry.itemIconImage.FillParent(isLastDay ? -10 : 6);
            entry.txtRewardAmount = entry.giftObject.AddText("", Theme.TextOnPicture with { FontSize = 22 });
            entry.txtRewardAmount.PinAt(Anchor.Bottom, size: new(GiftSize, 26), offset: new(0, -6));
            entry.catObject = step.AddPicture(SleepingCat, GiftSize + 12).Object.PinAt(Anchor.Bottom, new(GiftSize + 12), new(-OffsetBesideCat, -6));
            entry.catObject.Add<CachedUiLayer>();
            entry.adOldRewardsButton = step.AddChild("collect late").PinAt(Anchor.Top, size: new(136, 34), offset: new(0, 4));
            entry.adOldRewardsButton.AddBackground(Theme.RoundSign with { FillColour = Theme.OrangeBottom });
            entry.txtAdOldReward = entry.adOldRewardsButton.AddText("", Theme.CreateTextOnColour(16, Theme.OrangeEdge, TextAlign.Centre));
            entry.txtAdOldReward.FillParent(4);
            entry.collectedVisual = step.AddIcon("check_circle").Object.PinAt(Anchor.Bottom, size: new(40), offset: new(0, 26));
            entry.txtDay = step.AddText("", Theme.TextOnPicture with { FontSize = 16, Colour = Colour.FromHex("6B5A43"), OutlineWidth = 0 });
            entry.txtDay.PinAt(Anchor.Bottom, size: new(130, 24), offset: new(0, -33));
            entry.timerUI = step.AddTimer(128, isOnDarkBackground: true);
            entry.timerUI.PinAt(Anchor.Top, size: new(128, 34), offset: new(0, 4));
            entry.tagCollectOthersFirst = step.AddIcon("lock").Object.PinAt(Anchor.Bottom, size: new(44), offset: new(0, 24));
            step.Add<Button>(button => button.Clicked.Add(() => entry.HandleTap())).AddClickSound();
        });
    }

    public void Initialize(DailyRewardEntry thisReward, PlayerDailyReward week, bool isAdEnabled,
        DailyRewardsPopup controller, bool currentDayCollected, DateTime nextDailyReset)
    {
        this.thisReward = thisReward;
        this.controller = controller;
        var day = thisReward.id;
        var reward = thisReward.reward;
        var isCollected = week.IsDayCollected(day);
        var isToday = week.currentDay == day;
        var canCollect = week.CanCollect(day);
        hasCollectButton = canCollect && isToday;
        hasAdOldRewardsButton = canCollect && !isToday && isAdEnabled;

        // offers an ad only if the ad makes the gift larger
        hasAdButton = hasCollectButton && isAdEnabled && reward.rewardType is EnumType.CURRENCY or EnumType.MATERIAL
            && DataContainers.Get<SettingsDailyRewardsScriptable>().Data.GetRewardAfterAd(reward).value > reward.value;
        txtDay.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, DAY_LOCALIZATION), day);
        itemIconImage.Picture = RewardPictures.GetPicture(reward);
        itemIconImage.Tint = isCollected ? collectedTint : Colour.White;
        txtRewardAmount.Content = isCollected || reward.value == 1 ? "" : $"{reward.value}";
        collectedVisual.SetActive(isCollected);
        currentDayVisual.SetActive(hasCollectButton);
        var isTomorrow = day == week.currentDay + 1;
        timerUI.Object.SetActive(isTomorrow && currentDayCollected);
        if (timerUI.Object.IsActiveSelf)
            timerUI.SetTimer(nextDailyReset);
        catObject.SetActive(canCollect && !isToday);
        adOldRewardsButton.SetActive(hasAdOldRewardsButton);
        txtAdOldReward.Content = $"<sprite=8> {StringTables.Get(TextTables.Common, "collect")}";
        giftObject.Rect!.AnchoredPosition = new(catObject.IsActiveSelf ? OffsetBesideCat : 0, 0);
        tagCollectOthersFirst.SetActive(day == week.LastDayNumber && isToday && !isCollected && !canCollect);

        // hides the gift of the last day until the player can collect it, because it is behind the closed door
        giftObject.SetActive(day != week.LastDayNumber || canCollect || isCollected);
    }

    void HandleTap()
    {
        if (hasCollectButton)
            controller.CollectReward(thisReward.id, withAdMultiplyRewards: false, withAdOldRewards: false).Forget();
        else if (hasAdOldRewardsButton)
            CollectOldReward().Forget();
        else
            Object.PlayTapFeedback();
    }

    /// <summary>Collects a missed gift after an ad. The cat that sleeps beside the gift wakes up until the request has ended.</summary>
    async Task CollectOldReward()
    {
        var picture = catObject.Get<Image>()!;
        picture.Picture = Icons.GetPortrait("gift_cat-awake");
        await controller.CollectReward(thisReward.id, withAdMultiplyRewards: false, withAdOldRewards: true);
        if (!IsDestroyed)
            picture.Picture = SleepingCat;
    }

    public void UpdateAnimation(float animationSeconds)
    {
        if (hasCollectButton)
            giftObject.Rect!.AnchoredPosition = new(0, MathF.Max(0, MathF.Sin(animationSeconds * 5)) * HopHeight);
        else if (hasAdOldRewardsButton)
            catObject.LocalScale = new(1, 1 + MathF.Sin(animationSeconds * 2 + thisReward.id) * 0.025f, 1);
    }
}
