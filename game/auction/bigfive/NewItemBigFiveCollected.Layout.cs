namespace Vantor.UI;

partial class NewItemBigFiveCollected
{
    const float StoryWidth = 460, StoryHeight = 430;

    /// <summary>The position of the stage on which the item is presented. It is far below the auction, so that nothing else is visible there.</summary>
    static readonly Vector3 stagePosition = new(0, -80, 0);

    /// <summary>The lighting while the item is presented: warm light from above and little else.</summary>
    static readonly Lighting darkStageLighting = new()
    {
        SunDirection = Vector3.Normalize(new(-0.35f, 1, 0.75f)),
        SunColour = Colour.FromHex("FFE9BE"),
        SunStrength = 1.5f,
        SkyColour = Colour.FromHex("8C7BC0"),
        GroundColour = Colour.FromHex("C98A4A"),
        SkyStrength = 0.5f,
        ZenithColour = Colour.FromHex("08050E"),
        HorizonColour = Colour.FromHex("120A1C"),
    };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("great find").FillParent();
        return root.Add<NewItemBigFiveCollected>(view =>
        {
            view.BuildDarkStage(canvas);
            // the dark background and the window can each be hidden. The view's own object stays active, because it must receive the event that opens the
            // page
            var curtain = root.AddChild("curtain").FillParent();
            curtain.AddBackground(new() { FillColour = Colour.FromHex("08050E") });
            view.curtain = curtain.Add<CanvasGroup>(static group =>
            {
                group.Alpha = 0;
                group.CatchesTouches = false;
            });
            var window = root.AddChild("window").FillParent();
            var story = window.AddCard(Theme.Orange, new(StoryWidth, StoryHeight), name: "story")
                .PinAt(Anchor.Right, size: new(StoryWidth, StoryHeight), offset: new(-Theme.SpacingXL * 2, 0));
            view.storyCard = story.Add<CanvasGroup>();
            story.AddColumn(column =>
            {
                var name = column.AddEmptyText(Theme.Heading with { FontSize = 30, Align = TextAlign.Centre });
                var facts = column.AddRow(spacing: Theme.SpacingL, name: "facts").AlignChildren(Anchor.Centre);
                var price = facts.AddEmptyText(Theme.Number);
                view.experienceText = facts.AddEmptyText(Theme.Number);
                view.uiItemCard = column.Add<UIItemCard>(card =>
                {
                    card.txtName = name;
                    card.txtPrice = price;
                });
                view.longLoreText = column.AddEmptyText(Theme.Message with { FontSize = 19, Weight = FontWeight.Bold, Align = TextAlign.Centre });
                view.longLoreText.Object.SetSize(height: 54);
                view.storyText = column.AddEmptyText(Theme.Message with { FontSize = 17 });
                view.storyText.Object.SetSize(height: 150);
                column.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"), view.Close, name: "collect").PressOnEnterKey();
            }, Theme.SpacingM, new Insets(Theme.SpacingL)).FillParent();
            var transition = window.AddFadeTransition();
            transition.SetState(false);
            root.Add<UIPage>(page =>
            {
                page.transitions = [transition];
                page.onExitPage.Add(view.OnPopupClose);
            });
        }).Object.Get<UIPage>()!;
    }

    /// <summary>
    /// Builds the dark stage on which the item is presented, with a plinth, a cone of light and a camera. The stage is destroyed together with the auction.
    /// </summary>
    void BuildDarkStage(SceneObject canvas)
    {
        var root = canvas;
        while (root.Parent is { } parent)
            root = parent;
        darkStage = new SceneObject("great find's night", root) { LocalPosition = stagePosition };
        darkStage.IsActiveSelf = false;
        stageLighting = darkStage.Add<SceneLighting>(static air => air.LightingWhileEnabled = darkStageLighting);
        darkStage.Add<ModelView>(static view => view.ModelName = "great_find_night");
        itemPivot = new SceneObject("find", darkStage);
        lightCone = new SceneObject("beam", darkStage)
        {
            LocalPosition = new(0, 1.2f, -0.42f),
            LocalScale = new(0.3f, 1.06f / LightCone.ModelLengthMetres, 0.3f),
        }
            .Add<LightCone>(static beam => beam.MaxOpacity = 0.3f);

        // the camera shows the item in the left half of the picture, because the item's story stands on the right
        new SceneObject("camera", darkStage) { LocalPosition = new(0.2f, 0.34f, 1.16f), LocalRotation = Maths.DirectionToRotation(-Vector3.UnitZ) }
            .Add<VirtualCamera>(static camera =>
            {
                camera.Priority = 60;
                camera.BlendSeconds = 0;
                camera.VerticalFieldOfViewDegrees = 30;
                camera.NearDistance = 0.05f;
            });
        dustParticles = new SceneObject("dust", darkStage) { LocalPosition = new(0, 0.4f, 0) }.Add<ParticleEffect>(static dust =>
        {
            dust.PlaysOnEnable = false;
            dust.Style = new()
            {
                ModelName = "mote",
                ParticlesPerSecond = 7,
                MaxParticleCount = 40,
                LifetimeSeconds = 6,
                StartArea = new(0.9f, 0.7f, 0.5f),
                Speed = new(0.004f, -0.012f, 0),
                SpeedSpread = new(0.01f),
                SizeOverTime = new(0, 0.11f, 0),
                MaxTumbleDegreesPerSecond = 40,
            };
        });
    }
}
