namespace Vantor.Server;

sealed class CollectionLessons : ILessons
{
    public IEnumerable<Lesson> Lessons =>
    [
        new(TutorialStageType.Collections, 2, static fact => fact is PiecePlaced),
        new(TutorialStageType.Gallery, 6, static fact => fact is GalleryPublished),
    ];
}
