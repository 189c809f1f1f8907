namespace Vantor.Tutorial;

public static class GuideTextTableExtensions
{
    extension(TextTables)
    {
        public static string Guide => "GuideLocalization";
    }
}
