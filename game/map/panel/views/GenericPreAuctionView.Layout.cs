namespace Vantor;

partial class GenericPreAuctionView
{
    /// <summary>The 3D models of map signs whose pictures stand for the gameplay modes.</summary>
    static readonly Dictionary<GenericPreAuctionType, string> signModels = new()
    {
        [GenericPreAuctionType.GUESS_THE_PRICE] = "map_sign_guess_the_price",
        [GenericPreAuctionType.DUTCH] = "map_sign_dutch",
        [GenericPreAuctionType.BID_OR_PASS] = "map_sign_bid_or_pass",
        [GenericPreAuctionType.SNEAK_PEEK] = "map_sign_sneak_peek",
        [GenericPreAuctionType.BARN_FIND] = "map_sign_barn_find",
        [GenericPreAuctionType.CLASSIC] = "map_sign_storage",
    };

    public static BasePreAuctionView Build(SceneObject parent) => BuildPanel<GenericPreAuctionView>(parent, static (body, view) =>
    {
        view.difficultyView = UIDifficult.Build(body.Find("facts")!, 120);
        view.BuildGameplayMode(body);
        view.allItemsCollectedBar = AddProgressBar(body);
        view.BuildTimer(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });

    /// <summary>Builds a picture of the gameplay mode, with its name and two texts that explain it.</summary>
    void BuildGameplayMode(SceneObject body)
    {
        var row = body.AddRow(name: "picture and mode").CentreChildrenVertically();
        screenshotImage = row.AddEmptyPicture(116);
        var textColumn = row.AddColumn(spacing: 6, name: "mode").SetSize(grow: 1);
        var modeName = textColumn.AddEmptyText(Theme.Heading);
        genericPreAuctionHelper = AddGameplayModeView(textColumn, modeName, screenshotImage);
        descriptionText = textColumn.AddEmptyText(Theme.Body with { FontSize = 16 });
        preAuctionDescriptionText = textColumn.AddEmptyText(Theme.Label);
    }

    void BuildTimer(SceneObject body)
    {
        var row = body.AddRow(name: "end").CentreChildrenVertically();
        var text = row.AddText(new LocalizedText(TextTables.Map, "ends_in"), Theme.Label with { FontSize = 16, Align = TextAlign.Right, Wraps = false });
        text.Object.SetSize(grow: 1);
        endsInTimer = row.AddTimer(width: 140);
    }

    /// <summary>Adds the component that shows the name and the icon of the auction's gameplay mode when the panel opens.</summary>
    static GenericPreAuctionHelper AddGameplayModeView(SceneObject owner, Text name, Image icon) => owner.Add<GenericPreAuctionHelper>(helper =>
    {
        helper.nameText = name;
        helper.iconImage = icon;
        foreach (var (type, signModel) in signModels)
        {
            var picture = Icons.GetModelPicture(signModel);
            helper.gameplaySprites.Add(type, new(icon: picture, frameIcon: null, screenshot: picture));
        }
    });
}
