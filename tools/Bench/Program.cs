using Lexora.Bench;

if (args is ["look", var folder])
{
    LookPictures.Save(folder);
    return;
}
SwapBench.Run();
LevelBench.Run();
