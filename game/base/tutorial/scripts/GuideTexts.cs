namespace Vantor.Tutorial;

public static class GuideTexts
{
    extension(Texts)
    {
        public static string Guide => "GuideLocalization";
    }
}
