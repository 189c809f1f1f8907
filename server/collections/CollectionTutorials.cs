namespace Vantor.Server;

sealed class CollectionTutorials : IFeatureTutorials
{
    public IEnumerable<Tutorial> Tutorials =>
    [
        new(TutorialStageType.Collections, 2, static playerEvent => playerEvent is CollectionItemPlacedEvent),
        new(TutorialStageType.Gallery, 6, static playerEvent => playerEvent is GalleryRoomChangedEvent),
    ];
}
