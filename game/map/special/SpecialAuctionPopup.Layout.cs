namespace Vantor;

partial class SpecialAuctionPopup
{
    const float Width = 520;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("special auction").FillParent();
        return root.Add<SpecialAuctionPopup>(view =>
        {
            var dialog = root.PlainDialog("", view.BuildContent, Width, view.ClosePopUp);
            // adds the view for item details to the popup's window, so that it is closed with the popup and doesn't react to items on the map
            CollectionItemView.Build(root.Find("window")!);
            view.title = root.Find("title")!.Get<Text>()!;
            dialog.AsPage(MapPages.SpecialAuction).onEnterPage.Add(view.FillPopUp);
        }).Object.Get<UIPage>()!;
    }

    void BuildContent(SceneObject body)
    {
        contentTransform = body;
        optionalImage = body.Picture(null, 100);
        collectionName = body.Text("", Theme.Heading with { Size = 24, Align = TextAlign.Centre });
        description = body.Text("", Theme.Body with { Align = TextAlign.Centre });
        finds = GreatCollectionRow.Build(body, 84);
        discoveries = GameplayFillBarInfo.Build(body);
        goToButton = body.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Map, "special_go"), GoToMap).PressOnEnter();
    }
}
