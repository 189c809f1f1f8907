namespace Vantor.Tutorial;

public static class TutorialTextTableExtensions
{
    extension(TextTables)
    {
        public static string TutorialTableName => "GuideLocalization";
    }
}
