namespace Vantor;

partial class GenericPreAuctionView
{
    static readonly Dictionary<GenericPreAuctionType, string> models = new()
    {
        [GenericPreAuctionType.GUESS_THE_PRICE] = "map_sign_guess_the_price",
        [GenericPreAuctionType.DUTCH] = "map_sign_dutch",
        [GenericPreAuctionType.BID_OR_PASS] = "map_sign_bid_or_pass",
        [GenericPreAuctionType.SNEAK_PEEK] = "map_sign_sneak_peek",
        [GenericPreAuctionType.BARN_FIND] = "map_sign_barn_find",
        [GenericPreAuctionType.CLASSIC] = "map_sign_storage",
    };

    public static BasePreAuctionView Build(SceneObject parent) => Build<GenericPreAuctionView>(parent, static (body, view) =>
    {
        view.difficulty = UIDifficult.Build(body.Find("facts")!, 120);
        body.Row(row =>
        {
            view.screenshotImage = row.Picture(null, 116);
            row.Column(column =>
            {
                var name = column.Text("", Theme.Heading);
                view.genericPreAuctionHelper = Helper(column, name, view.screenshotImage);
                view.descriptionText = column.Text("", Theme.Body with { Size = 16 });
                view.preAuctionDescriptionText = column.Text("", Theme.Label);
            }, 6, name: "mode").SetSize(grow: 1);
        }, name: "picture and mode").CentreChildren();
        view.allItemsCollectedBar = AddProgressBar(body);
        body.Row(row =>
        {
            row.Text(new LocalizedText(Texts.Map, "ends_in"), Theme.Label with { Size = 16, Align = TextAlign.Right, Wraps = false }).Object.SetSize(grow: 1);
            view.endsInTimer = row.Timer(140);
        }, name: "end").CentreChildren();
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });

    static GenericPreAuctionHelper Helper(SceneObject owner, Text name, Image icon) => owner.Add<GenericPreAuctionHelper>(helper =>
    {
        helper.nameText = name;
        helper.iconImage = icon;
        helper.gameplaySprites = models.ToDictionary(static one => one.Key,
            static one => new GenericPreAuctionHelper.GameplaySprites(Icons.Portrait(one.Value), null, Icons.Portrait(one.Value)));
    });
}
