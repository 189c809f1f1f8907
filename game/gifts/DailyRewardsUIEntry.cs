namespace Vantor.UI;

/// <summary>
/// The gift of one day in the popup with the daily gifts. Today's gift hops, a collected gift is faint and dark, and a sleeping cat lies beside a missed one.
/// </summary>
public sealed class DailyRewardsUIEntry : Component
{
    const string DAY_LOCALIZATION = "daily_reward_day";
    const float GiftSize = 92, GlowSize = GiftSize * 2.2f, CatSize = GiftSize + 12, HopHeight = 12, OffsetBesideCat = 42;

    /// <summary>How long a gift takes to become dark when the player collects it. Its copies fly to the balance meanwhile.</summary>
    const float DarkenSeconds = 0.4f;

    /// <summary>How much larger than the others the gift is that the player can collect today.</summary>
    const float TodaysGiftScale = 1.25f;

    static readonly TextStyle usualDayStyle = Theme.TextOnPicture with { FontSize = 16, Colour = Colour.FromHex("6B5A43"), OutlineWidth = 0 };
    static readonly TextStyle todayStyle = Theme.CreateTextOnColour(17, Theme.OrangeEdge, TextAlign.Centre);
    static readonly Colour collectedTint = new(0.25f, 0.2f, 0.16f, 0.28f);

    /// <summary>The gift with its amount.</summary>
    public SceneObject giftObject = null!;

    /// <summary>A glow behind today's gift.</summary>
    public SceneObject currentDayVisual = null!;

    /// <summary>An orange sign behind the number of the day, if its gift can be collected today.</summary>
    SceneObject todaySign = null!;

    /// <summary>A check mark on a gift that the player has collected.</summary>
    public SceneObject collectedVisual = null!;

    /// <summary>The sleeping cat beside a missed gift.</summary>
    public SceneObject catObject = null!;

    /// <summary>A sign above a missed gift, which the player can collect by watching an ad.</summary>
    public SceneObject adOldRewardsButton = null!;

    /// <summary>A lock in the place of the last gift, if the player must collect missed gifts first.</summary>
    public SceneObject tagCollectOthersFirst = null!;

    public Image itemIconImage = null!;
    public Text txtDay = null!, txtRewardAmount = null!, txtAdOldReward = null!;

    /// <summary>Counts down to the next day, above tomorrow's gift. Only shown after today's gift was collected.</summary>
    public TimerUI timerUI = null!;

    DailyRewardsPopup controller = null!;
    DailyRewardEntry thisReward = null!;

    /// <summary>True if this is today's gift and the player can collect it.</summary>
    public bool hasCollectButton { get; private set; }

    /// <summary>True if the player can also watch an ad to get more of today's gift.</summary>
    public bool hasAdButton { get; private set; }

    /// <summary>True if the player has missed this gift, and can collect it by watching an ad.</summary>
    public bool hasAdOldRewardsButton { get; private set; }

    /// <summary>The number of this gift's day within the week, starting at 1.</summary>
    int Day => thisReward.id;

    static Picture? SleepingCat => Icons.GetModelPicture("gift_cat");

    public static DailyRewardsUIEntry Build(SceneObject parent, Vector2 position, bool isLastDay)
    {
        var step = parent.AddChild("step").PinAt(Anchor.Bottom, size: new(GiftSize + 40, GiftSize + 50), offset: position);

        // an invisible background, so that the player can tap anywhere on the step
        step.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return step.Add<DailyRewardsUIEntry>(entry =>
        {
            entry.BuildGift(isLastDay);
            entry.BuildCat();
            entry.BuildSigns();
            step.Add<Button>(button => button.Clicked.Add(entry.HandleTap)).AddClickSound();
        });
    }

    void BuildGift(bool isLastDay)
    {
        // only today's gift has a glow
        var glow = Object.AddIcon("glow", GlowSize);
        glow.Tint = Theme.GoldLight;
        currentDayVisual = glow.Object.PinAt(Anchor.Bottom, size: new(GlowSize), offset: new(0, -GiftSize * 0.6f));

        giftObject = Object.AddChild("gift").PinAt(Anchor.Bottom, size: new(GiftSize));
        giftObject.Add<CachedUiLayer>();

        // the picture of the last gift is larger than the others, and extends beyond the gift's area
        var margin = isLastDay ? -10 : 6;
        itemIconImage = giftObject.AddEmptyPicture(GiftSize);
        itemIconImage.FillParent(margin);

        txtRewardAmount = giftObject.AddEmptyText(Theme.CreateTextOnColour(26, Theme.DarkBrown) with { OutlineWidth = 2.6f, Wraps = false });
        txtRewardAmount.PinAt(Anchor.Bottom, size: new(GiftSize, 30), offset: new(0, -12));
    }

    void BuildCat()
    {
        catObject = Object.AddPicture(SleepingCat, CatSize).Object;
        catObject.PinAt(Anchor.Bottom, size: new(CatSize), offset: new(-OffsetBesideCat, -6));
        catObject.Add<CachedUiLayer>();
    }

    /// <summary>Builds the signs that show whether and when the player can collect the gift. Initialize shows those that are needed.</summary>
    void BuildSigns()
    {
        // above a missed gift: an ad unlocks it
        adOldRewardsButton = Object.AddChild("collect missed gift").PinAt(Anchor.Top, size: new(136, 34), offset: new(0, 4));
        adOldRewardsButton.AddBackground(Theme.RoundSign with { FillColour = Theme.OrangeBottom });
        txtAdOldReward = adOldRewardsButton.AddEmptyText(Theme.CreateTextOnColour(16, Theme.OrangeEdge, TextAlign.Centre));
        txtAdOldReward.FillParent(margin: 4);

        // on a collected gift
        collectedVisual = Object.AddIcon("check_circle").Object.PinAt(Anchor.Bottom, size: new(40), offset: new(0, 26));

        // below each gift: the number of its day
        todaySign = Object.AddChild("today").PinAt(Anchor.Bottom, size: new(92, 32), offset: new(0, -38));
        todaySign.AddBackground(Theme.RoundSign with { FillColour = Theme.OrangeBottom });
        txtDay = Object.AddEmptyText(usualDayStyle);
        txtDay.PinAt(Anchor.Bottom, size: new(130, 24), offset: new(0, -33));

        // above tomorrow's gift: the time until the next day
        timerUI = Object.AddTimer(width: 128, isOnDarkBackground: true);
        timerUI.PinAt(Anchor.Top, size: new(128, 34), offset: new(0, 4));

        // replaces the last gift while the player must collect missed gifts first
        tagCollectOthersFirst = Object.AddIcon("lock").Object.PinAt(Anchor.Bottom, size: new(44), offset: new(0, 24));
    }

    /// <summary>Shows a gift and what the player can do with it.</summary>
    /// <param name="isAdEnabled">True if an ad is available for a daily gift.</param>
    /// <param name="currentDayCollected">True if the player has already collected today's gift.</param>
    public void Initialize(DailyRewardEntry thisReward, PlayerDailyReward week, bool isAdEnabled,
        DailyRewardsPopup controller, bool currentDayCollected, DateTime nextDailyReset)
    {
        this.thisReward = thisReward;
        this.controller = controller;
        var isCollected = week.IsDayCollected(Day);
        var canCollect = week.CanCollect(Day);
        var isToday = Day == week.currentDay;
        var isTomorrow = Day == week.currentDay + 1;
        var isLastDay = Day == week.LastDayNumber;
        var isMissed = canCollect && !isToday;
        var isJustCollected = isCollected && (hasCollectButton || hasAdOldRewardsButton);

        hasCollectButton = canCollect && isToday;
        hasAdOldRewardsButton = isMissed && isAdEnabled;
        hasAdButton = hasCollectButton && isAdEnabled && IsLargerAfterAd(thisReward.reward);

        txtDay.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, DAY_LOCALIZATION), Day);
        ShowReward(thisReward.reward, isCollected);
        if (isJustCollected)
            DarkenSlowly();

        collectedVisual.SetActive(isCollected);
        MarkAsToday(hasCollectButton);

        var showsTimer = isTomorrow && currentDayCollected;
        timerUI.Object.SetActive(showsTimer);
        if (showsTimer)
            timerUI.SetTimer(nextDailyReset);

        catObject.SetActive(isMissed);
        adOldRewardsButton.SetActive(hasAdOldRewardsButton);
        txtAdOldReward.Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH)} {StringTables.Get(TextTables.Common, "collect")}";
        giftObject.Rect!.AnchoredPosition = new(isMissed ? OffsetBesideCat : 0, 0);

        // the last gift is behind the closed door until the player can collect it
        var isBehindDoor = isLastDay && !canCollect && !isCollected;
        tagCollectOthersFirst.SetActive(isBehindDoor && isToday);
        giftObject.SetActive(!isBehindDoor);
    }

    void MarkAsToday(bool isMarked)
    {
        currentDayVisual.SetActive(isMarked);
        todaySign.SetActive(isMarked);
        txtDay.Style = isMarked ? todayStyle : usualDayStyle;
        giftObject.LocalScale = new(isMarked ? TodaysGiftScale : 1);
    }

    /// <summary>Returns whether the player gets more of this reward after watching an ad.</summary>
    static bool IsLargerAfterAd(RewardValueDataWithString reward)
    {
        if (reward.rewardType is not (EnumType.CURRENCY or EnumType.MATERIAL))
            return false;

        var rewardAfterAd = GameData.Get<SettingsDailyRewardsScriptable>().Data.GetRewardAfterAd(reward);
        return rewardAfterAd.value > reward.value;
    }

    void ShowReward(RewardValueDataWithString reward, bool isCollected)
    {
        itemIconImage.Picture = RewardPictures.GetPicture(reward);
        itemIconImage.Tint = isCollected ? collectedTint : Colour.White;

        var showsAmount = !isCollected && reward.value != 1;
        txtRewardAmount.Content = showsAmount ? $"{reward.value}" : "";
    }

    void DarkenSlowly()
    {
        itemIconImage.TweenValue(static () => 0f, 1, Darken, DarkenSeconds);

        void Darken(float progress) => itemIconImage.Tint = Colour.Lerp(Colour.White, collectedTint, progress);
    }

    /// <summary>Collects today's gift, or a missed gift after an ad. Other gifts can't be collected, and only react to the tap.</summary>
    void HandleTap()
    {
        var isTodaysGift = hasCollectButton;
        var isMissedGift = hasAdOldRewardsButton;
        if (isTodaysGift)
            controller.CollectCurrentDay(withAd: false);
        else if (isMissedGift)
            CollectOldReward().Forget();
        else
            Object.PlayTapFeedback();
    }

    /// <summary>Collects a missed gift after an ad. The cat that sleeps beside the gift wakes up until the request has ended.</summary>
    async Task CollectOldReward()
    {
        var catPicture = catObject.Get<Image>()!;
        catPicture.Picture = Icons.GetModelPicture("gift_cat-awake");
        await controller.CollectMissedGift(Day);
        if (!IsDestroyed)
            catPicture.Picture = SleepingCat;
    }

    /// <summary>Lets today's gift hop, or the cat beside a missed gift breathe. Called in each frame while the popup is open.</summary>
    public void UpdateAnimation(float animationSeconds)
    {
        if (hasCollectButton)
        {
            // the gift rests on the step while the sine is negative
            var hop = MathF.Max(0, MathF.Sin(animationSeconds * 5));
            giftObject.Rect!.AnchoredPosition = new(0, hop * HopHeight);
        }
        else if (hasAdOldRewardsButton)
        {
            // the day in the sine lets each cat breathe at a different time
            var breath = MathF.Sin(animationSeconds * 2 + Day);
            catObject.LocalScale = new(1, 1 + breath * 0.025f, 1);
        }
    }
}
