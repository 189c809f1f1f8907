namespace Vantor.UI;

/// <summary>
/// The season's house as a scrollable list, with level 1 at the top. A lantern marks the player's progress: the floors above it are lit, those below it are
/// dark.
/// </summary>
public sealed class SeasonPassScrollView : Component
{
    const float LanternHeight = 74, MinMoveSeconds = 0.4f, SecondsPerFloor = 0.2f, CordDelaySeconds = 0.22f;

    /// <summary>The distance from the top of the list to the roof, which is below the top bar before the player scrolls.</summary>
    const float RoofDistanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + Theme.SpacingS;

    public ScrollView scrollRect = null!;
    public SceneObject content = null!, lanternObject = null!, floorContainer = null!;
    public Image roofImage = null!;

    public Action<SeasonPassMilestone>? OnCollectFreeRewardsEvent, OnCollectPremiumRewardsEvent;
    public Action? OnBuyPremiumEvent;

    readonly ObjectPool<SeasonPassMilestoneItemViewBase> milestonePool = new();
    float lanternPosition;

    /// <summary>The height at which the moving lantern stays on the screen, from 0 for the upper edge to 1 for the lower one.</summary>
    float lanternHeightFraction;

    /// <summary>The parts of the sky that cover the house behind the top bar: the upper one completely, and the lower one less and less.</summary>
    BoxGraphic skyBehindTopBar = null!, skyEdge = null!;

    /// <summary>True while an animation moves the lantern, which marks the player's progress in the season.</summary>
    public bool IsLanternMoving { get; private set; }

    /// <summary>Builds the list in the middle of the page. It is as high as the page, so that the house can scroll away behind the top bar.</summary>
    public static SeasonPassScrollView Build(SceneObject parent)
    {
        const float sideMargin = 20;
        var view = parent.AddChild("house");
        view.Rect!.AnchorMin = new(0.5f, 0);
        view.Rect.AnchorMax = new(0.5f, 1);
        view.Rect.Pivot = new(0.5f, 0);
        view.Rect.SizeDelta = new(SeasonPassHouseSizes.HouseWidth + 2 * sideMargin, 0);
        view.Rect.AnchoredPosition = default;
        view.Add<ClipMask>();

        // an invisible background, so that the player can drag the list at any point
        view.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        return view.Add<SeasonPassScrollView>(house =>
        {
            house.BuildContent(view);
            house.scrollRect = view.Add<ScrollView>(scroll => scroll.Content = house.content.Rect!);
            house.BuildSkyBehindTopBar(view);
        });
    }

    /// <summary>Covers the part of the house that has scrolled behind the top bar.</summary>
    void BuildSkyBehindTopBar(SceneObject view)
    {
        const float edgeHeight = 30, skyHeight = RoofDistanceFromTop - edgeHeight;
        var width = SeasonPassHouseSizes.HouseWidth;
        skyBehindTopBar = view.AddChild("sky").PinAt(Anchor.Top, size: new(width, skyHeight)).Add<BoxGraphic>();
        skyEdge = view.AddChild("sky edge").PinAt(Anchor.Top, size: new(width, edgeHeight), offset: new(0, -skyHeight)).Add<BoxGraphic>();
    }

    void ShowSkyBehindTopBar(Colour skyColour)
    {
        skyBehindTopBar.Style = BoxStyle.Plain with { FillColour = skyColour };
        skyEdge.Style = BoxStyle.Plain with { FillColour = skyColour, GradientBottomColour = skyColour.WithAlpha(0) };
    }

    /// <summary>Builds the roof, an empty container for the floors, and in front of them the lantern.</summary>
    void BuildContent(SceneObject view)
    {
        content = view.AddChild("content");
        content.Add<CachedUiLayer>();
        var roofSize = new Vector2(SeasonPassHouseSizes.HouseWidth, SeasonPassHouseSizes.RoofHeight);
        roofImage = content.AddEmptyPicture(roofSize);
        roofImage.PinAt(Anchor.Top, size: roofSize, offset: new(0, -RoofDistanceFromTop));
        floorContainer = content.AddChild("rooms").FillParent();

        const float lanternWidth = LanternHeight * 0.75f, lightSize = LanternHeight * 3;
        lanternObject = content.AddChild("lantern").PinAt(Anchor.Top, size: new(lanternWidth, LanternHeight));
        lanternObject.Add<CachedUiLayer>();
        var light = lanternObject.AddIcon("glow", lightSize);
        light.PinAt(Anchor.Centre, size: new(lightSize));
        light.Tint = new(1, 0.85f, 0.45f, 0.8f);
        lanternObject.AddPicture(Icons.GetModelPicture("season_lantern-frame"), LanternHeight).FillParent();
    }

    /// <summary>Builds the season's house, with one floor for each level of the pass.</summary>
    public void Initialize(SeasonPassData season)
    {
        // removes the floors that were shown before
        milestonePool.DespawnAll();

        ShowSkyBehindTopBar(SeasonWeatherStyle.GetStyleForSeason(season).UpperSkyColour);

        // the house "season_attic" has the roof picture "season_roof_attic-room"
        var roofName = season.houseId.Replace("season_", "season_roof_");
        roofImage.Picture = Icons.GetModelPicture($"{roofName}-room");

        for (var index = 0; index < season.milestones.Length; index++)
        {
            var milestone = season.milestones[index];
            var template = milestone.isLast ? SeasonPassLastMilestoneItemView.CellarTemplate : SeasonPassMilestoneItemView.FloorTemplate;
            var floor = milestonePool.Spawn(template, floorContainer);
            floor.Rect.AnchoredPosition = new(0, -GetFloorOffset(index));
            floor.Initialize(milestone, GetFloorNumber(season, milestone.level), season.houseId, OnRoomTapped);
        }

        var houseHeight = GetFloorOffset(season.milestones.Length);
        content.Rect!.SizeDelta = new(0, houseHeight + Theme.SpacingL);
    }

    /// <summary>Returns the number of the floor that shows a level of the pass. Floors are counted from the bottom, but the first level is at the top.</summary>
    public static int GetFloorNumber(SeasonPassData season, int level) => season.milestones.Length + 1 - level;

    public void StopLantern()
    {
        World.Tweens.Kill(this);
        IsLanternMoving = false;
    }

    /// <summary>
    /// Returns the vertical distance from the top of the list to a floor, in units. A value between whole numbers is a position within a floor: 1.5 is the
    /// middle of the second floor.
    /// </summary>
    static float GetFloorOffset(float floor) =>
        RoofDistanceFromTop + SeasonPassHouseSizes.RoofHeight - SeasonPassHouseSizes.HeightHiddenByRoof + floor * SeasonPassHouseSizes.FloorHeight;

    void OnRoomTapped(SeasonRewardCardView room)
    {
        switch (room.currentState)
        {
            case SeasonRewardCardView.State.CAN_COLLECT:
                var collect = room.isPremium ? OnCollectPremiumRewardsEvent : OnCollectFreeRewardsEvent;
                collect?.Invoke(room.seasonPassMilestone);
                break;
            case SeasonRewardCardView.State.BLOCKED_BY_PREMIUM or SeasonRewardCardView.State.CAN_BUY:
                OnBuyPremiumEvent?.Invoke();
                break;
            case SeasonRewardCardView.State.COLLECTED:
                room.resident.Object.PlayTapFeedback();
                break;
            default:
                room.giftObject.PlayTapFeedback();
                break;
        }
    }

    /// <summary>Updates the rewards on all floors.</summary>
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
        var (firstVisible, lastVisible) = VisibleFloorRange;
        for (var index = 0; index < milestonePool.Count; index++)
        {
            // the room with the final reward never has a cord
            var room = milestonePool[index].FindRewardRoom(isPremium: true);
            if (room is null || room.seasonPassMilestone.isLast)
                continue;

            var isVisible = index >= firstVisible && index <= lastVisible;
            if (isVisible)
                room.AnimateCordFall((index - firstVisible) * CordDelaySeconds);
            else
                room.RemoveCord();
        }
    }

    /// <summary>
    /// Converts season points to the lantern's position, measured in floors from the top of the house. Each floor is one level of the season pass: at 2.5, the
    /// player has completed two levels and half of the third.
    /// </summary>
    public static float GetLanternPosition(SeasonPassData season, int points)
    {
        var pointsOfPreviousLevel = 0;
        for (var index = 0; index < season.milestones.Length; index++)
        {
            var pointsOfLevel = season.milestones[index].points;
            if (points < pointsOfLevel)
            {
                var progressInLevel = (points - pointsOfPreviousLevel) / (float)(pointsOfLevel - pointsOfPreviousLevel);
                return index + progressInLevel;
            }

            pointsOfPreviousLevel = pointsOfLevel;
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
            milestonePool[index].SetLit(HasPassedFloor(position, index), immediately: true);
    }

    /// <summary>Returns whether a lantern at this position is below the whole floor.</summary>
    static bool HasPassedFloor(float lanternPosition, int floorIndex) => lanternPosition >= floorIndex + 1;

    /// <summary>Animates the lantern on its way down and lights the floors that it passes. Upwards, moves it without an animation.</summary>
    public void AnimateLanternTo(float targetPosition)
    {
        // on a long way, the player only sees the end of it, because the rewards can't be collected before
        const float maxAnimatedFloors = 3;
        if (targetPosition > lanternPosition + maxAnimatedFloors)
            SetLanternPosition(targetPosition - maxAnimatedFloors);

        if (targetPosition <= lanternPosition)
        {
            SetLanternPosition(targetPosition);
            return;
        }

        // the house scrolls meanwhile, so that the lantern stays at about the same height on the screen
        lanternHeightFraction = GetHeightFractionForWholeFloors(targetPosition, heightFraction: 0.75f);
        IsLanternMoving = true;
        HelperCore.TriggerAudio("season_chain");
        var floorsToPass = targetPosition - lanternPosition;
        var seconds = MinMoveSeconds + floorsToPass * SecondsPerFloor;
        var movement = this.TweenValue(() => lanternPosition, targetPosition, MoveLanternAndLightFloors, seconds, Ease.QuadInOut);
        movement.OnEnd = () => IsLanternMoving = false;
    }

    void MoveLanternAndLightFloors(float position)
    {
        PlaceLantern(position);
        for (var index = 0; index < milestonePool.Count; index++)
        {
            var floor = milestonePool[index];
            if (floor.isLit || !HasPassedFloor(position, index))
                continue;

            floor.SetLit(true, immediately: false);

            // plays a higher sound for each further floor
            Send(new TriggerAudio(new() { audioClip = "season_lamp", useCustomPitch = true, pitch = 0.8f + index * 0.03f }));
        }

        // the house scrolls with the lantern. The rooms that it has just lit must not be behind the top bar
        ScrollToPosition(position, lanternHeightFraction);
    }

    /// <summary>Returns the height on the screen to which a position in the house can scroll so that a whole floor begins directly below the top bar.</summary>
    /// <param name="heightFraction">The wanted height. The result is the nearest possible one, at most half a floor away.</param>
    float GetHeightFractionForWholeFloors(float position, float heightFraction)
    {
        var viewHeight = Rect.Size.Y;
        var floorsAbove = (viewHeight * heightFraction - RoofDistanceFromTop) / SeasonPassHouseSizes.FloorHeight;
        var topFloor = MathF.Round(position - floorsAbove);
        return (RoofDistanceFromTop + (position - topFloor) * SeasonPassHouseSizes.FloorHeight) / viewHeight;
    }

    /// <summary>Shows the lantern at a position, and its chain on all floors above.</summary>
    void PlaceLantern(float position)
    {
        lanternPosition = position;

        // the lantern stops half a floor above the cellar, because the final reward there has its own light
        const float cellarHeight = 1, distanceAboveCellar = 0.45f;
        var lowestPosition = milestonePool.Count - (cellarHeight + distanceAboveCellar);
        var visiblePosition = MathF.Min(position, lowestPosition);
        lanternObject.Rect!.AnchoredPosition = new(0, -GetFloorOffset(visiblePosition));

        // floors below the lantern get a negative length, which hides their part of the chain
        for (var index = 0; index < milestonePool.Count; index++)
            milestonePool[index].SetChainLength(fraction: visiblePosition - index);
    }

    /// <summary>Scrolls until a position in the house is at a certain height of the screen.</summary>
    /// <param name="position">The position in floors from the top, as in <see cref="GetLanternPosition"/>.</param>
    /// <param name="heightFraction">The height on the screen, from 0 for the upper edge to 1 for the lower one.</param>
    void ScrollToPosition(float position, float heightFraction)
    {
        var viewHeight = Rect.Size.Y;
        var targetOffset = GetFloorOffset(position) - viewHeight * heightFraction;

        // at least 1, so that the division below also works for a list that is shorter than the screen
        var largestOffset = MathF.Max(1, content.Rect!.Size.Y - viewHeight);

        // the scroll position is 1 at the top and 0 at the bottom
        var distanceFromTop = Math.Clamp(targetOffset / largestOffset, 0, 1);
        scrollRect.ScrollPosition = new(0, 1 - distanceFromTop);
    }

    /// <summary>Scrolls to the floor that contains the rewards for the given level of the season pass.</summary>
    public void JumpTo(int currentLevel)
    {
        World.Ui.UpdateLayouts();
        for (var index = 0; index < milestonePool.Count; index++)
            if (milestonePool[index].seasonPassMilestone.level == currentLevel)
                ScrollToPosition(index + 0.5f, GetHeightFractionForWholeFloors(index + 0.5f, heightFraction: 0.55f));
    }

    /// <summary>Returns the room with the free or the premium reward of a level; null if there is no such room.</summary>
    public SeasonRewardCardView? FindRewardRoom(int level, bool isPremium)
    {
        for (var index = 0; index < milestonePool.Count; index++)
            if (milestonePool[index].seasonPassMilestone.level == level)
                return milestonePool[index].FindRewardRoom(isPremium);
        return null;
    }

    /// <summary>The indexes of the first and the last floor that are visible on the screen.</summary>
    (int First, int Last) VisibleFloorRange
    {
        get
        {
            // the visible part of the house, measured from the top of its first floor
            var visibleTop = scrollRect.ScrollOffset.Y - GetFloorOffset(0);
            var visibleBottom = visibleTop + Rect.Size.Y;
            var first = (int)(visibleTop / SeasonPassHouseSizes.FloorHeight);
            var last = (int)(visibleBottom / SeasonPassHouseSizes.FloorHeight);
            return (Math.Max(0, first), Math.Min(milestonePool.Count - 1, last));
        }
    }

    protected override void OnStep()
    {
        var time = World.Time.UnscaledAnimationSeconds;
        var (first, last) = VisibleFloorRange;
        for (var index = first; index <= last; index++)
            milestonePool[index].UpdateRoomAnimations(time);

        var lanternSwayDegrees = IsLanternMoving ? 9 : 3;
        lanternObject.LocalEulerAngles = new(0, 0, MathF.Sin(time * 1.3f) * lanternSwayDegrees);
    }
}
