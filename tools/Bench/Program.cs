using Lexora.Bench;

if (args is ["look", var folder])
{
    LookPictures.Save(folder);
    PopupPictures.Save(folder);
    ScreenPictures.Save(folder);
    EventPictures.Save(folder);
    return;
}

if (args is ["docs"])
{
    DocumentationPictures.Save();
    return;
}

if (args is ["adverts"])
{
    AdBench.Run();
    return;
}

if (args is ["games", var games])
{
    GamePictures.Save(games);
    return;
}

if (args is ["calendar"])
{
    EventBench.Run();
    return;
}

if (args is ["lessons"])
{
    GiftBench.Run();
    return;
}

if (args is ["popup"])
{
    PopupBench.Run();
    return;
}

if (args is ["page"])
{
    PageBench.Run();
    return;
}

if (args is ["gifts", var gifts])
{
    ScreenPictures.SaveGifts(gifts);
    return;
}

if (args is ["screens", var screens])
{
    ScreenPictures.Save(screens);
    return;
}

if (args is ["popups", var popups, .. var name])
{
    PopupPictures.Save(popups, string.Concat(name));
    return;
}

if (args is ["events", var events])
{
    EventPictures.Save(events);
    return;
}

if (args is ["levels", var pictures, var language, var size, .. var numbers])
{
    var window = size.Split('x').Select(int.Parse).ToArray();
    LevelPictures.Save(pictures, language, (window[0], window[1]), numbers.Select(int.Parse));
    return;
}

if (args is [StartBench.Argument])
{
    StartBench.Run();
    return;
}

if (args is [StartBench.Argument, var player, .. var how])
{
    StartBench.Play(player, isRehearsal: how is [StartBench.Rehearsal]);
    return;
}

if (args is ["hour"])
{
    SoakBench.Run();
    return;
}

if (args is ["hour", var way])
{
    SoakBench.Play(Enum.Parse<RenderBackend>(way));
    return;
}

if (args is ["published"])
{
    PublishedBench.Run();
    return;
}

if (args is [ModuleBench.Argument])
{
    ModuleBench.Run();
    return;
}

if (args is [ModuleBench.Argument, var kept, var when])
{
    ModuleBench.Play(kept, when);
    return;
}

StartBench.Run();
PublishedBench.Run();
DrawingBench.Run();
ListBench.Run();
CoinBench.Run();
TweenBench.Run();
PlayBench.Run();
PopupBench.Run();
GiftBench.Run();
EventBench.Run();
AdBench.Run();
ModuleBench.Run();
SwapBench.Run();
PageBench.Run();
LevelBench.Run();
