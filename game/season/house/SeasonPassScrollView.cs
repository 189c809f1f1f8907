namespace Vantor.UI;

/// <summary>
/// The season's house as a scrollable list, with level 1 at the top. A lantern marks the player's progress: the floors above it are lit, those below it are
/// dark.
/// </summary>
public sealed class SeasonPassScrollView : Component
{
    const float LanternHeight = 74, MaxMoveSeconds = 2, SecondsPerFloor = 0.32f, CordDelaySeconds = 0.22f;

    public ScrollView scrollRect = null!;
    public SceneObject content = null!, lanternObject = null!, floorContainer = null!;
    public Image roofImage = null!;

    public Action<SeasonPassMilestone>? OnCollectFreeRewardsEvent, OnCollectPremiumRewardsEvent;
    public Action? OnBuyPremiumEvent;

    readonly ObjectPool<SeasonPassMilestoneItemViewBase> milestonePool = new();
    float lanternPosition;

    /// <summary>True while an animation moves the lantern, which marks the player's progress in the season.</summary>
    public bool IsLanternMoving { get; private set; }

    public static SeasonPassScrollView Build(SceneObject parent, float topMargin)
    {
        var view = parent.AddChild("house");
        view.Rect!.AnchorMin = new(0.5f, 0);
        view.Rect.AnchorMax = new(0.5f, 1);
        view.Rect.Pivot = new(0.5f, 0);
        view.Rect.SizeDelta = new(SeasonPassHouseSizes.HouseWidth + 40, -topMargin);
        view.Rect.AnchoredPosition = default;
        view.Add<ClipMask>();
        view.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        return view.Add<SeasonPassScrollView>(house =>
        {
            house.content = view.AddChild("content");
            house.content.Add<CachedUiLayer>();
            house.roofImage = house.content.AddEmptyPicture(new Vector2(SeasonPassHouseSizes.HouseWidth, SeasonPassHouseSizes.RoofHeight));
            house.roofImage.PinAt(Anchor.Top, size: new(SeasonPassHouseSizes.HouseWidth, SeasonPassHouseSizes.RoofHeight), offset: new(0, -Theme.SpacingS));
            house.floorContainer = house.content.AddChild("rooms").FillParent();
            house.lanternObject = house.content.AddChild("lantern").PinAt(Anchor.Top, size: new(LanternHeight * 0.75f, LanternHeight));
            house.lanternObject.Add<CachedUiLayer>();
            var light = house.lanternObject.AddIcon("glow", LanternHeight * 3);
            light.PinAt(Anchor.Centre, size: new(LanternHeight * 3));
            light.Tint = new(1, 0.85f, 0.45f, 0.8f);
            house.lanternObject.AddPicture(Icons.GetPortrait("season_lantern-frame"), LanternHeight).FillParent();
            house.scrollRect = view.Add<ScrollView>(scroll => scroll.Content = house.content.Rect!);
        });
    }

    public void Initialize(SeasonPassData season)
    {
        roofImage.Picture = Icons.GetPortrait($"{season.houseId.Replace("season_", "season_roof_")}-room");
        for (var index = 0; index < season.milestones.Length; index++)
        {
            var milestone = season.milestones[index];
            var floor = milestonePool.Spawn(milestone.isLast ? SeasonPassLastMilestoneItemView.CellarTemplate : SeasonPassMilestoneItemView.FloorTemplate,
                floorContainer);
            floor.Rect.AnchoredPosition = new(0, -GetFloorOffset(index));
            floor.Initialize(milestone, season.houseId, OnRoomTapped);
        }

        content.Rect!.SizeDelta = new(0, GetFloorOffset(season.milestones.Length) + Theme.SpacingL);
    }

    public void Dispose()
    {
        World.Tweens.Kill(this);
        IsLanternMoving = false;
        milestonePool.DespawnAll();
    }

    /// <summary>
    /// Returns the vertical distance from the top of the list to a floor, in units. A value between whole numbers is a position within a floor: 1.5 is the
    /// middle of the second floor.
    /// </summary>
    static float GetFloorOffset(float floor) =>
        Theme.SpacingS + SeasonPassHouseSizes.RoofHeight - SeasonPassHouseSizes.HeightHiddenByRoof + floor * SeasonPassHouseSizes.FloorHeight;

    void OnRoomTapped(SeasonRewardCardView room)
    {
        if (room.currentState == SeasonRewardCardView.State.CAN_COLLECT)
            (room.isPremium ? OnCollectPremiumRewardsEvent : OnCollectFreeRewardsEvent)?.Invoke(room.seasonPassMilestone);
        else if (room.currentState is SeasonRewardCardView.State.BLOCKED_BY_PREMIUM or SeasonRewardCardView.State.CAN_BUY)
            OnBuyPremiumEvent?.Invoke();
        else
            (room.currentState == SeasonRewardCardView.State.COLLECTED ? room.resident.Object : room.giftObject).PlayTapFeedback();
    }

    public void Refresh()
    {
        for (var index = 0; index < milestonePool.Count; index++)
            milestonePool[index].Refresh();
    }

    /// <summary>
    /// Removes the cords that close the rooms with premium rewards, after the player has bought the pass. Cords that are visible on the screen fall off one
    /// after the other, from top to bottom.
    /// </summary>
    public void PlayPremiumRoomsOpening()
    {
        var (first, last) = VisibleFloorRange;
        for (var index = 0; index < milestonePool.Count; index++)
            if (milestonePool[index].FindRewardRoom(isPremium: true) is { seasonPassMilestone.isLast: false } room)
                if (index >= first && index <= last)
                    room.AnimateCordFall((index - first) * CordDelaySeconds);
                else
                    room.RemoveCord();
    }

    /// <summary>
    /// Converts season points to the lantern's position, measured in floors from the top of the house. Each floor is one level of the season pass: at 2.5, the
    /// player has completed two levels and half of the third.
    /// </summary>
    public static float GetLanternPosition(SeasonPassData season, int points)
    {
        var last = 0;
        for (var index = 0; index < season.milestones.Length; index++)
        {
            var next = season.milestones[index].points;
            if (points < next)
                return index + (points - last) / (float)(next - last);
            last = next;
        }

        return season.milestones.Length;
    }

    /// <summary>Moves the lantern without an animation, and updates which floors are lit.</summary>
    public void SetLanternPosition(float position)
    {
        World.Tweens.Kill(this);
        IsLanternMoving = false;
        PlaceLantern(position);
        for (var index = 0; index < milestonePool.Count; index++)
            milestonePool[index].SetLit(index + 1 <= position, immediately: true);
    }

    /// <summary>Animates the lantern on its way down and lights the floors that it passes. Upwards, moves it without an animation.</summary>
    public void AnimateLanternTo(float targetPosition)
    {
        if (targetPosition <= lanternPosition)
        {
            SetLanternPosition(targetPosition);
            return;
        }

        IsLanternMoving = true;
        HelperCore.TriggerAudio("season_chain");
        this.TweenValue(() => lanternPosition, targetPosition, MoveLanternAndLightFloors,
            MathF.Min(MaxMoveSeconds, 0.6f + (targetPosition - lanternPosition) * SecondsPerFloor), Ease.QuadInOut).OnEnd = () => IsLanternMoving = false;
    }

    void MoveLanternAndLightFloors(float position)
    {
        PlaceLantern(position);
        for (var index = 0; index < milestonePool.Count; index++)
            if (index + 1 <= position && !milestonePool[index].isLit)
            {
                milestonePool[index].SetLit(true, immediately: false);
                // plays a higher sound for each further floor
                Send(new TriggerAudio(new() { audioClip = "season_lamp", useCustomPitch = true, pitch = 0.8f + index * 0.03f }));
            }

        if (position >= 1)
            ScrollToPosition(position);
    }

    void PlaceLantern(float position)
    {
        lanternPosition = position;
        // the lantern stops above the cellar, because the final reward in the cellar has its own light
        var visiblePosition = MathF.Min(position, milestonePool.Count - 1.45f);
        lanternObject.Rect!.AnchoredPosition = new(0, -GetFloorOffset(visiblePosition));
        for (var index = 0; index < milestonePool.Count; index++)
            milestonePool[index].SetChainLength(visiblePosition - index);
    }

    void ScrollToPosition(float position)
    {
        var view = Rect.Size.Y;
        var targetOffset = GetFloorOffset(position) - view * 0.55f;
        scrollRect.ScrollPosition = new(0, 1 - Math.Clamp(targetOffset / MathF.Max(1, content.Rect!.Size.Y - view), 0, 1));
    }

    /// <summary>Scrolls to the floor that contains the rewards for the given level of the season pass.</summary>
    public void JumpTo(int currentLevel)
    {
        World.Ui.UpdateLayouts();
        for (var index = 0; index < milestonePool.Count; index++)
            if (milestonePool[index].seasonPassMilestone.level == currentLevel)
                ScrollToPosition(index + 0.5f);
    }

    public SeasonRewardCardView? FindRewardRoom(int level, bool isPremium)
    {
        for (var index = 0; index < milestonePool.Count; index++)
            if (milestonePool[index].seasonPassMilestone.level == level)
                return milestonePool[index].FindRewardRoom(isPremium);
        return null;
    }

    (int First, int Last) VisibleFloorRange
    {
        get
        {
            var top = scrollRect.ScrollOffset.Y - GetFloorOffset(0);
            return (Math.Max(0, (int)(top / SeasonPassHouseSizes.FloorHeight)),
                Math.Min(milestonePool.Count - 1, (int)((top + Rect.Size.Y) / SeasonPassHouseSizes.FloorHeight)));
        }
    }

    protected override void OnStep()
    {
        var time = World.Time.UnscaledAnimationSeconds;
        var (first, last) = VisibleFloorRange;
        for (var index = first; index <= last; index++)
            milestonePool[index].UpdateRoomAnimations(time);
        lanternObject.LocalEulerAngles = new(0, 0, MathF.Sin(time * 1.3f) * (IsLanternMoving ? 9 : 3));
    }
}
