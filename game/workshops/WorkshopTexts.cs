namespace Vantor;

public static class WorkshopTexts
{
    extension(Texts)
    {
        public static string Workshops => "WorkshopsLocalization";
    }
}
