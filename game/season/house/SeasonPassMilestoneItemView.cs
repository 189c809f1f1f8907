namespace Vantor.UI;

/// <summary>A floor of the season's house, which shows a level of the pass with its rewards.</summary>
public abstract class SeasonPassMilestoneItemViewBase : Component
{
    static readonly BoxStyle darkness = BoxStyle.Plain with { Fill = Colour.FromHex("0D1738C4") };

    const float LightTime = 0.35f;

    const float ChainWidth = 5;

    public Image picture = null!;
    public Rect chain = null!;

    /// <summary>The darkness over the picture. Fading it is faster than changing the tint of the picture.</summary>
    public CanvasGroup darkOverlay = null!;

    public SeasonPassMilestone seasonPassMilestone { get; protected set; } = null!;

    /// <summary>True if the lantern has passed the floor.</summary>
    public bool isBright { get; private set; }

    protected abstract ReadOnlySpan<SeasonRewardCardView> Rooms { get; }

    public virtual void Initialize(SeasonPassMilestone milestone, string house, Action<SeasonRewardCardView> tapped) => seasonPassMilestone = milestone;

    public void Refresh()
    {
        foreach (var room in Rooms)
            room.UpdateState(isBright);
    }

    public void SetBright(bool isBright, bool atOnce)
    {
        if (isBright == this.isBright && !atOnce)
            return;
        this.isBright = isBright;
        World.Tweens.Kill(darkOverlay);
        if (atOnce)
            darkOverlay.Alpha = isBright ? 0 : 1;
        else
            darkOverlay.TweenAlpha(isBright ? 0 : 1, LightTime);
        Refresh();
    }

    /// <summary>Sets how much of the floor the lantern's chain crosses, from 0 to 1.</summary>
    public void SetChainLength(float share) => chain.SizeDelta = new(ChainWidth, Math.Clamp(share, 0, 1) * SeasonHouseSizes.FloorHeight);

    public void Animate(float now)
    {
        foreach (var room in Rooms)
            room.Animate(now);
    }

    public SeasonRewardCardView? FindRoom(bool isPremium)
    {
        foreach (var room in Rooms)
            if (room.isPremium == isPremium)
                return room;
        return null;
    }

    protected static T Build<T>(SceneObject parent, Action<T, SceneObject> fill) where T : SeasonPassMilestoneItemViewBase, new()
    {
        var floor = parent.Child("floor").PinAt(new(0.5f, 1), SeasonHouseSizes.FloorSize);
        floor.Add<TextureLayer>();
        return floor.Add<T>(one =>
        {
            one.picture = floor.Picture(null, SeasonHouseSizes.FloorSize);
            one.picture.Object.FillParent();
            one.picture.Style = PictureStyle.Stretch;
            one.picture.Object.Add<TextureLayer>();
            var veil = floor.Child("night").FillParent();
            veil.Add<TextureLayer>();
            veil.AddBackground(darkness);
            one.darkOverlay = veil.Add<CanvasGroup>(static group => group.CatchesTouches = false);
            one.chain = floor.Child("chain").PinAt(new(0.5f, 1), new(ChainWidth, 0)).Rect!;
            one.chain.Object.AddBackground(new() { Fill = Colour.FromHex("8C97AD"), Border = 1, BorderColour = Colour.FromHex("3A4254"), Radius = 2 });
            fill(one, floor);
        });
    }
}

/// <summary>A normal floor: a room with the free reward, a room with the premium reward, and the level between them.</summary>
public sealed class SeasonPassMilestoneItemView : SeasonPassMilestoneItemViewBase
{
    /// <summary>Number of different floor pictures. They repeat in higher levels.</summary>
    const int Kinds = 5;

    public static readonly PooledTemplate<SeasonPassMilestoneItemViewBase> Template = new("floor",
        static parent => Build<SeasonPassMilestoneItemView>(parent, static (one, floor) =>
        {
            one.rooms = [SeasonRewardCardView.Build(floor, "free", new(-SeasonHouseSizes.RoomOffset, 4), SeasonHouseSizes.RoomSize),
                SeasonRewardCardView.Build(floor, "pass", new(SeasonHouseSizes.RoomOffset, 4), SeasonHouseSizes.RoomSize)];
            var sign = floor.Child("level").PinAt(new(0.5f), new(44, 34), new(0, -30));
            sign.AddBackground(Theme.Pill with { Radius = 12 });
            one.levelText = sign.Text("", Theme.TextOnGlass);
            one.levelText.Object.FillParent();
        }));

    SeasonRewardCardView[] rooms = [];
    Text levelText = null!;

    protected override ReadOnlySpan<SeasonRewardCardView> Rooms => rooms;

    public override void Initialize(SeasonPassMilestone milestone, string house, Action<SeasonRewardCardView> tapped)
    {
        base.Initialize(milestone, house, tapped);
        picture.Picture = Icons.Portrait($"{house.Replace("season_", "season_floor_")}_{(milestone.level - 1) % Kinds + 1}-room");
        levelText.Content = $"{milestone.level}";
        rooms[0].Fill(milestone, isPremium: false, tapped);
        rooms[1].Fill(milestone, isPremium: true, tapped);
    }
}

/// <summary>The cellar, which shows the last reward of the season.</summary>
public sealed class SeasonPassLastMilestoneItemView : SeasonPassMilestoneItemViewBase
{
    const float Gift = 96;

    public static readonly PooledTemplate<SeasonPassMilestoneItemViewBase> Template = new("cellar",
        static parent => Build<SeasonPassLastMilestoneItemView>(parent, static (one, floor) =>
            one.rooms = [SeasonRewardCardView.Build(floor, "pass", default, SeasonHouseSizes.FloorSize - new Vector2(80, 20), Gift)]));

    SeasonRewardCardView[] rooms = [];

    protected override ReadOnlySpan<SeasonRewardCardView> Rooms => rooms;

    public override void Initialize(SeasonPassMilestone milestone, string house, Action<SeasonRewardCardView> tapped)
    {
        base.Initialize(milestone, house, tapped);
        picture.Picture = Icons.Portrait($"{house.Replace("season_", "season_cellar_")}-room");
        rooms[0].Fill(milestone, isPremium: true, tapped);
    }
}
