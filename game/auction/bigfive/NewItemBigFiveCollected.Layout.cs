namespace Vantor.UI;

partial class NewItemBigFiveCollected
{
    const float StoryWidth = 460, StoryHeight = 430;

    /// <summary>The position of the stage on which the item is presented. It is far below the auction, so that nothing else is visible there.</summary>
    static readonly Vector3 stagePosition = new(0, -80, 0);

    /// <summary>The lighting while the item is presented: warm light from above and little else.</summary>
    static readonly Lighting darkStageLighting = new()
    {
        SunDirection = Vector3.Normalize(new(-0.2f, 1, 1.1f)),
        SunColour = Colour.FromHex("FFE9BE"),
        SunStrength = 2.2f,
        SkyColour = Colour.FromHex("8C7BC0"),
        GroundColour = Colour.FromHex("C98A4A"),
        SkyStrength = 0.5f,
        ZenithColour = Colour.FromHex("08050E"),
        HorizonColour = Colour.FromHex("120A1C"),
    };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("great find").FillParent();
        root.Add<NewItemBigFiveCollected>(view =>
        {
            view.BuildDarkStage(root);
            view.curtain = BuildCurtain(root);

            // only the window with the story fades in and out
            var window = root.AddChild("window").FillParent();
            view.BuildStoryCard(window);
            var transition = window.AddFadeTransition();
            transition.SetState(false);
            root.Add<UIPage>(page =>
            {
                page.transitions = [transition];
                page.onExitPage.Add(view.OnPopupClose);
            });
        });
        return root.Get<UIPage>()!;
    }

    /// <summary>Builds a dark surface that covers the auction before the page opens. It is hidden at first.</summary>
    static CanvasGroup BuildCurtain(SceneObject root)
    {
        var curtain = root.AddChild("curtain").FillParent();
        curtain.AddBackground(new() { FillColour = Colour.FromHex("08050E") });
        return curtain.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
    }

    /// <summary>Builds the card with the item's name, price, experience and story on the right side of the screen.</summary>
    void BuildStoryCard(SceneObject window)
    {
        var card = window.AddCard(Theme.Orange, size: new(StoryWidth, StoryHeight), name: "story")
            .PinAt(Anchor.Right, size: new(StoryWidth, StoryHeight), offset: new(-Theme.SpacingXL * 2, 0));
        storyCard = card.Add<CanvasGroup>();
        card.AddColumn(FillStoryCard, Theme.SpacingM, new Insets(Theme.SpacingL)).FillParent();
    }

    void FillStoryCard(SceneObject column)
    {
        var name = column.AddEmptyText(Theme.Heading with { FontSize = 30, Align = TextAlign.Centre });
        var facts = column.AddRow(spacing: Theme.SpacingL, name: "facts").AlignChildren(Anchor.Centre);
        var price = facts.AddEmptyText(Theme.Number);
        experienceText = facts.AddEmptyText(Theme.Number);

        // this component fills in the name and the price
        uiItemCard = column.Add<UIItemCard>(card =>
        {
            card.txtName = name;
            card.txtPrice = price;
        });

        // a sentence about the item in bold letters, and below it a longer story
        longLoreText = column.AddEmptyText(Theme.Message with { FontSize = 19, Weight = FontWeight.Bold, Align = TextAlign.Centre });
        longLoreText.Object.SetSize(height: 54);
        storyText = column.AddEmptyText(Theme.Message with { FontSize = 17 });
        storyText.Object.SetSize(height: 150);

        column.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"), Close, name: "collect").PressOnEnterKey();
    }

    /// <summary>
    /// Builds the dark stage on which the item is presented, with a plinth, a cone of light and a camera. The stage is destroyed together with the auction.
    /// </summary>
    /// <param name="page">The object of this page. The stage is added to the same scene, but outside the interface.</param>
    void BuildDarkStage(SceneObject page)
    {
        // the highest parent of the page is the root of the scene
        var auctionScene = page;
        while (auctionScene.Parent is not null)
            auctionScene = auctionScene.Parent;

        darkStage = new SceneObject("great find's night", auctionScene) { LocalPosition = stagePosition };
        darkStage.IsActiveSelf = false;
        stageLighting = darkStage.Add<SceneLighting>(static lighting => lighting.LightingWhileEnabled = darkStageLighting);
        darkStage.Add<ModelView>(static view => view.ModelName = "great_find_night");
        itemPivot = new SceneObject("find", darkStage);
        BuildLightCone();
        BuildCamera();
        BuildDust();
    }

    /// <summary>Builds the cone of light, which falls from above onto the item.</summary>
    void BuildLightCone()
    {
        const float lengthMetres = 1.06f, widthScale = 0.36f;

        var beam = new SceneObject("beam", darkStage)
        {
            // behind the item, as seen from the camera, which stands to the right of it
            LocalPosition = new(-0.07f, 1.2f, -0.42f),
            LocalScale = new(widthScale, lengthMetres / LightCone.ModelLengthMetres, widthScale),
        };
        lightCone = beam.Add<LightCone>(static cone => cone.MaxOpacity = 0.3f);
    }

    /// <summary>Builds the camera. It shows the item in the left half of the picture, because the item's story stands on the right.</summary>
    void BuildCamera()
    {
        const float rightOfItem = 0.2f, aboveStage = 0.34f, inFrontOfItem = 1.16f;
        var cameraObject = new SceneObject("camera", darkStage)
        {
            LocalPosition = new(rightOfItem, aboveStage, inFrontOfItem),
            LocalRotation = Maths.DirectionToRotation(-Vector3.UnitZ),
        };
        cameraObject.Add<VirtualCamera>(static camera =>
        {
            // as soon as the stage is active, this camera replaces those of the auction, which have lower priorities
            camera.Priority = 60;
            camera.BlendSeconds = 0;
            camera.VerticalFieldOfViewDegrees = 30;
            camera.NearDistance = 0.05f;
        });
    }

    void BuildDust() =>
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
