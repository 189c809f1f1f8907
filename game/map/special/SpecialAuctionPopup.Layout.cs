namespace Vantor;

partial class SpecialAuctionPopup
{
    const float PopupWidth = 520;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("special auction").FillParent();
        var popup = root.Add<SpecialAuctionPopup>(view =>
        {
            // FillPopUp sets the title when the popup opens
            var dialog = root.AddDialogWithUntranslatedTitle("", view.BuildContent, PopupWidth, view.ClosePopUp);
            view.title = root.Find("title")!.Get<Text>()!;

            // shows details about a tapped item while the popup is open
            CollectionItemView.Build(root.Find("window")!);

            dialog.ConvertToPage(MapPageNames.SpecialAuction).onEnterPage.Add(view.FillPopUp);
        });
        return popup.Object.Get<UIPage>()!;
    }

    void BuildContent(SceneObject body)
    {
        contentTransform = body;

        // hidden until the auction's picture has been loaded
        optionalImage = body.AddEmptyPicture(100);
        collectionName = body.AddEmptyText(Theme.Heading with { FontSize = 24, Align = TextAlign.Centre });
        description = body.AddEmptyText(Theme.Body with { Align = TextAlign.Centre });
        itemViews = CollectionItemRowFactory.AddItemRow(body, 84);
        foundItemsBar = GameplayFillBarInfo.Build(body);
        goToButton = body.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Map, "special_go"), OpenMap).PressOnEnterKey();
    }
}
