namespace Vantor;

partial class GenericPreAuctionView
{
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
        body.AddRow(row =>
        {
            view.screenshotImage = row.AddEmptyPicture(116);
            row.AddColumn(column =>
            {
                var name = column.AddEmptyText(Theme.Heading);
                view.genericPreAuctionHelper = AddHelper(column, name, view.screenshotImage);
                view.descriptionText = column.AddEmptyText(Theme.Body with { FontSize = 16 });
                view.preAuctionDescriptionText = column.AddEmptyText(Theme.Label);
            }, 6, name: "mode").SetSize(grow: 1);
        }, name: "picture and mode").CentreChildrenVertically();
        view.allItemsCollectedBar = AddProgressBar(body);
        body.AddRow(row =>
        {
            row.AddText(new LocalizedText(TextTables.Map, "ends_in"), Theme.Label with { FontSize = 16, Align = TextAlign.Right, Wraps = false }).Object
                .SetSize(grow: 1);
            view.endsInTimer = row.AddTimer(width: 140);
        }, name: "end").CentreChildrenVertically();
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });

    static GenericPreAuctionHelper AddHelper(SceneObject owner, Text name, Image icon) => owner.Add<GenericPreAuctionHelper>(helper =>
    {
        helper.nameText = name;
        helper.iconImage = icon;
        helper.gameplaySprites = signModels.ToDictionary(static one => one.Key,
            static one => new GenericPreAuctionHelper.GameplaySprites(Icons.GetPortrait(one.Value), null, Icons.GetPortrait(one.Value)));
    });
}
